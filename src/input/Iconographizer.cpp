/*
 * Chooses the picture of a pad or of the button that interacts, after the first player's kind of
 * pad. Begin finds out what the object shows: a GUI sprite is set now and again at every change of
 * its visibility, while a plain sprite is set once. GetControllerInteractKey also serves others,
 * as it needs no object.
 */
#include "input/Iconographizer.h"

#include "core/shown/FloorMap.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvSprite.h"
#include "input/AimDevice.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "input/UIControllerButtonHelper.h"
#include "render/spkBaseSprite.h"
#include "run/GameOptions.h"

CLASS(Iconographizer, Component, SonySpriteName, XboxSpriteName, SwitchSpriteName, InteractOverride, DoResize,
      ResizeScale);

Routine Iconographizer::Begin() {
    co_await NextFrame();
    m_control = GetComponent<qvSprite>();
    if (m_control) {
        m_control->IsVisibleChanged.Add<&Iconographizer::HandleVisibility>(this);
        // Called by hand once, since the event only comes with the next change; m_control has to
        // be set by then.
        HandleVisibility(m_control, true);
    } else if (auto* sprite = GetComponent<spkBaseSprite>()) {
        sprite->SetSprite(NameForPad());
    }
}

const std::string& Iconographizer::NameForPad() const {
    switch (OrvikInput::PlayerOneCurrentSymbology()) {
        case GameOptionsControllerSymbology::Switch: return SwitchSpriteName;
        case GameOptionsControllerSymbology::Xbox: return XboxSpriteName;
        default: return SonySpriteName;
    }
}

void Iconographizer::HandleVisibility(qvControl*, bool) {
    const std::string key = InteractOverride ? GetControllerInteractKey() : "";
    // An empty key, as for a player without a pad, falls back to the pad's picture. If that has no
    // name either, the control stays as it is.
    const std::string& name = key.empty() ? NameForPad() : key;
    if (name.empty()) return;
    // Read before the sprite changes, because the new place is worked out from the old one.
    const Vector2 place = m_control->RelativePosition(), size = m_control->Size();
    m_control->SetSpriteName(name);
    const qvAtlasItemInfo* picture = DoResize ? m_control->SpriteInfo() : nullptr;
    if (!picture) return;
    m_control->SetSize(picture->sizeInPixels * ResizeScale);
    // A control of 30 by 30 at (10, 10) that shrinks to 24 by 24 moves to (13, 13).
    m_control->SetRelativePosition(place + (size - m_control->Size()) / 2);  // the middle stays where it is
}

std::string Iconographizer::GetControllerInteractKey() {
    const OrvikInput* input = FloorMap::HasInstance() ? OrvikInput::PrimaryPlayerInstance() : nullptr;
    if (!input || !input->ActiveActions() || !AimDevice::IsPad(*input)) return "";
    const GameOptionsControllerSymbology symbology = OrvikInput::PlayerOneCurrentSymbology();
    // The first binding to a real control of a device wins; without one, Action1 stands in.
    for (const BindingSource& binding : input->ActiveActions()->InteractAction.Bindings())
        if (binding.type == BindingSourceType::DeviceBindingSource && binding.control != InputControlType::None)
            return UIControllerButtonHelper::GetControllerButtonSpriteName(binding.control, symbology);
    return UIControllerButtonHelper::GetUnifiedControllerButtonTag(InputControlType::Action1, symbology);
}
