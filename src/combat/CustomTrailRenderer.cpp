/*
 * Lists the trail's settings for the CLASS macro: the body it goes with, its look from head to
 * tail, and the thresholds that decide how densely its points lie.
 */
#include "combat/CustomTrailRenderer.h"

CLASS(CustomTrailRenderer, OrvikBehaviour, specRigidbody, material, emit, lifeTime, colors, widths, maxAngle,
      minVertexDistance, maxVertexDistance, optimizeAngleInterval, optimizeDistanceInterval, optimizeCount);

void CustomTrailRenderer::Reenable() { NotBuiltYet(); }
void CustomTrailRenderer::Clear() { NotBuiltYet(); }
void CustomTrailRenderer::WhenCreated() { NotBuiltYet(); }
void CustomTrailRenderer::WhenStarted() { NotBuiltYet(); }
void CustomTrailRenderer::EachFrame() { NotBuiltYet(); }
