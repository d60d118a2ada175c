/*
 * Looks up the sprite for the control of the JoystickBtn above and puts it into the Image beside
 * it, each time the object is enabled. A change of pad meanwhile shows only at the next enabling.
 */
#include "app/PadPicture.h"

#include "app/JoystickBtn.h"
#include "app/UIAtlasComponent.h"
#include "engine/widgets/Image.h"
#include "input/OrvikInput.h"
#include "input/UIControllerButtonHelper.h"
#include "render/spkSpriteCollectionData.h"
#include "run/OrvikResources.h"

CLASS(PadPicture, Component);

void PadPicture::WhenEnabled() {
    const auto* button = gameObject()->GetComponentInParent<JoystickBtn>();
    const std::string name = button ? UIControllerButtonHelper::GetControllerButtonSpriteName(
                                          button->Joysticktype, OrvikInput::PlayerOneCurrentSymbology())
                                    : "";
    auto* pictures = OrvikResources::Load<spkSpriteCollectionData>("Controls/Buttons");
    const Ref<Sprite> picture =
        UIAtlasComponent::MakeSprite(name.empty() || !pictures ? nullptr : pictures->GetSpriteDefinition(name));
    auto* image = GetComponent<Image>();
    image->SetSprite(picture.Get());
    // Without a button, a sprite name or the collection there is no picture, and the image is
    // switched off.
    image->SetEnabled(picture);
}
