/*
 * Draws a sagging cable between two transforms by reshaping a CurveRibbon in each late update.
 * Initialize must have made the ribbon first, and while either end is missing the shape stays as
 * it was.
 */
#include "world/effects/ArbitraryCableDrawer.h"

#include "engine/gfx/Material.h"
#include "run/OrvikResources.h"
#include "world/effects/CurveRibbon.h"

CLASS(ArbitraryCableDrawer, Component);

void ArbitraryCableDrawer::Initialize(Transform* t1, Transform* t2) {
    Attach1 = t1;
    Attach2 = t2;
    // A copy, so that the colour is not set on the shared material.
    Ref<Material> material = OrvikResources::Load<Material>("Global VFX/WhiteMaterial")->Copy();
    material->SetColor("_OverrideColor", CableColor);
    m_cable = CurveRibbon::Create("cableguy", material, gameObject()->Layer());
}

void ArbitraryCableDrawer::EachFrameLate() {
    if (!Attach1 || !Attach2 || !m_cable) return;
    Vector2 from = Vector2(Attach1->Position()) + Attach1Offset, to = Vector2(Attach2->Position()) + Attach2Offset;
    // The control point 2 below the end makes the sag. The width is halved since the ribbon
    // extends it to either side.
    m_cable->BuildMeshAlongCurve(from, from, to - Vector2(0, 2), to,
                                 {.startWidth = CableWidth / 2, .endWidth = CableWidth / 2});
}

void ArbitraryCableDrawer::WhenDestroyed() {
    if (m_cable) m_cable->gameObject()->Destroy();
}
