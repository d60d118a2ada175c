/*
 * Scales the object to the height of the GUI camera's view and snaps its position to the resulting
 * pixel grid. This happens only when the screen or the parent's scale has changed; the cached size
 * starts at zero, so the first frame counts as a change.
 */
#include "ui/MenuSPKSpriteScaler.h"

#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/platform/Screen.h"
#include "engine/scene/Scene.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvVectorExtensions.h"

CLASS(MenuSPKSpriteScaler, Component, TargetResolution);

void MenuSPKSpriteScaler::WhenStarted() {
    m_manager = gameObject()->GetComponentInParent<qvGUIManager>();
    if (!m_manager) m_manager = FindFirst<qvGUIManager>();
}

void MenuSPKSpriteScaler::EachFrameLate() {
    const Transform* parent = transform()->Parent();
    const Surroundings now{Display::Width(), Display::Height(), Screen::IsFullscreen(),
                           parent ? parent->WorldScale().x : 1};
    if (now == m_cached) return;
    m_cached = now;

    const float viewHeight = m_manager->RenderCamera()->rect.height * static_cast<float>(now.height);
    const float pixel = viewHeight / TargetResolution * 4 * m_manager->PixelsToUnits();
    // Dividing by the parent's scale cancels it out. At the target height, pixel is 4 GUI pixels;
    // at twice that height it is 8.
    const float scale = pixel * 16 / now.parentScale;
    transform()->SetLocalScale({scale, scale, 1});
    transform()->SetPosition(qvVectorExtensions::Quantize(transform()->Position(), pixel));
}
