#include "ui/LoadingScreenController.h"

#include "guikit/qvFontRendererBase.h"
#include "guikit/qvLabel.h"
#include "guikit/qvSprite.h"
#include "render/spkBaseSprite.h"

CLASS(LoadingScreenController, Component, DEBUG_SPRITE, ItemBowlSprite, ItemDescriptionBox, ItemNameLabel,
      ItemDescriptionLabel, ItemSprite);

static constexpr float kRoomForName = 66;

void LoadingScreenController::WhenStarted() {
    ItemDescriptionLabel->SizeChanged.Add<&LoadingScreenController::OnDescriptionLabelSizeChanged>(this);
    ItemSprite->ignoresTiltworldDepth = true;
}

static Vector2 MeasureText(qvLabel& label) { return label.Font()->ObtainRenderer()->MeasureString(label.Text()); }

void LoadingScreenController::OnDescriptionLabelSizeChanged(qvControl* control, Vector2) {
    if (control != ItemDescriptionLabel) return;
    const Vector2 text = MeasureText(*ItemDescriptionLabel);
    const float lines = std::ceil(text.x / ItemDescriptionLabel->Size().x);
    const float width = std::max(MeasureText(*ItemNameLabel).x, ItemDescriptionBox->Size().x);
    ItemDescriptionBox->SetSize({width, text.y * lines + kRoomForName});
}
