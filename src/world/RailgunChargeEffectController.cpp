/*
 * Lists the beam's settings for the class, from the line mode to the impact particles;
 * IsManuallyControlled and ManualCompletionPercentage stay off the list.
 */
#include "world/RailgunChargeEffectController.h"

CLASS(RailgunChargeEffectController, OrvikBehaviour, lineMode, childLinePrefab, Width, NewLineFrequency,
      LineTraversalTime, StopCreatingLinesTime, SequentialLinesReduceTraversalTime, DistanceStart, AngleStart,
      SolidAngleStart, SolidRotationSpeed, ScalingDistanceDepth, ScalingDistanceStart, ScalingPower, SmoothLerpIn,
      SmoothLerpOut, UseRaycast, DestroyedOnCompletion, TargetHeightOffGround, ColorGradient, ImpactParticles);
