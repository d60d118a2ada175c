#include "combat/FightInSight.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikCameraUtility.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector3Extensions.h"
#include "core/shown/FloorMap.h"
#include "core/shown/Hud.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/Layers.h"
#include "engine/math/Mathf.h"
#include "engine/text/TextParts.h"
#include "engine/text/Utf8.h"
#include "input/Fingers.h"
#include "player/PlayerController.h"
#include "render/spkSlicedSprite.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/WhoPlays.h"
#include "text/TextBoxManager.h"
#include "text/spkTextMesh.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"

using OrvikMathCollege::QuantizeFloat;

static constexpr float kPixel = 1 / 16.0f;

// Names of pictures stand in brackets.
static std::string ToUpperExcludeSprites(const std::string& text) {
    std::string result;
    for (size_t at = 0; at < text.size();) {
        const size_t open = std::min(text.find('[', at), text.size());
        const size_t end = std::min(text.find(']', open), text.size() - 1) + 1;
        result += Utf8::UpperCase(text.substr(at, open - at)) + text.substr(open, end - open);
        at = end;
    }
    return result;
}

void TextBoxManager::SetText(const Showing& showing) {
    const float templateX = boxSprite->transform()->LocalPosition().x, templateWidth = boxSprite->dimensions().x;
    if (!showing.text.empty()) {
        std::string text = showing.text;
        ReplaceAll(text, "\\n", "\n");
        while (text.ends_with('\n')) text.pop_back();  // long texts end with one, which would leave an empty line
        std::string shown = textMesh->GetStrippedWoobleString(text);
        if (showing.useAlienLanguage) shown = ToUpperExcludeSprites(shown);
        LayOutText(shown, showing.useAlienLanguage);
        boxSprite->SetBorderOnly(false);
        boxSprite->SetDimensions(SizeForText(showing.isThoughtBubble));
        PlaceText();
        PlaceBeside(showing, templateX, templateWidth);

        text = textMesh->PreprocessWoobleSignifiers(text);
        if (showing.useAlienLanguage) text = ToUpperExcludeSprites(text);
        textMesh->SetColor(textColor);
        textMesh->SetText(showing.instant ? text : "");
        if (!showing.instant) StartRoutine(RevealTextCharacters(text));
    }
    m_basePosition = showing.worldPosition;
    transform()->SetPosition(m_basePosition);
    transform()->SetLocalScale(Vector3(1, 1, 1) * ScaleFactor());
    UpdateForCameraPosition();
    SetLayerRecursively(gameObject(), Layers::Unoccluded);
}

// So that letters can be read in the hand, in whole pixels of the screen.
static float GrowthInHand() {
    constexpr float kCapitals = 7;  // pixels of the font
    const float pixel = static_cast<float>(Display::Height()) * OrvikCameraUtility::GetRect().height /
                        static_cast<float>(OrvikCameraUtility::V_PIXELS());
    return std::max(std::ceil(InHand::SmallestCapitals() / kCapitals - 0.1f) / pixel, 1.0f);
}

// Short texts get wide lines, so that they have few.
static int WrapWidth(size_t length, GameOptions::TombrelSupportedLanguages language) {
    if (language == GameOptions::TombrelSupportedLanguages::JAPANESE) return 350;
    return length <= 24 ? 250 : 200 + static_cast<int>(length - 25) / 4;
}

// Larger letters get shorter lines, which end before the HUD's numbers.
static int FitInHand(int width) {
    constexpr float kRoom = 270;
    const float growth = GrowthInHand();
    return growth > 1 ? std::min(width, static_cast<int>(kRoom / growth)) : width;
}

static spkFontData* ConversationFont(bool isAlien) {
    GameManager* manager = GameManager::Instance();
    const bool isUnderstood = std::ranges::any_of(
        manager->AllPlayers(), [](const PlayerController* player) { return player && player->UnderstandsGleepGlorp; });
    return isAlien && !isUnderstood ? manager->DefaultAlienConversationFont : manager->DefaultNormalConversationFont;
}

void TextBoxManager::LayOutText(std::string text, bool isAlien) {
    using enum GameOptions::TombrelSupportedLanguages;
    const GameOptions* options = GameManager::Options();
    const auto language = options ? options->m_currentLanguage : ENGLISH;
    const size_t length = Utf8::ToCharacters(text).size();
    if (length > 24 && language != JAPANESE && !text.ends_with(' ')) text += ' ';
    textMesh->SetLineSpacing(language == CHINESE ? 0.125f : 0);
    textMesh->SetWordWrapWidth(FitInHand(WrapWidth(length, language)));
    if (spkFontData* font = ConversationFont(isAlien)) textMesh->SetFont(font);
    textMesh->SetText(text);
    textMesh->CheckFontsForLanguage();
    textMesh->ForceBuild();
}

// --- The size of the box ---

float TextBoxManager::ContinueTextWidth() const {
    return continueTextMesh ? continueTextMesh->GetEstimatedMeshBoundsForString("...").Size().x : 0;
}

// In whole pixels.
static float RoundUp(float units) { return std::ceil(units * 16) / 16; }

float TextBoxManager::WidthForText() const {
    const float padding = 2 * m_boxPadding + additionalPaddingLeft + additionalPaddingRight;
    return RoundUp(textMesh->GetTrueBounds().Size().x + padding) + ContinueTextWidth();
}

// The waves of its border fit into these widths only.
static float ThoughtBubbleWidth(float width) {
    constexpr float kWave = 23;
    auto next = [&](float first) { return first + kWave * std::ceil(std::max(width - first, 0.0f) / kWave); };
    const float a = next(47), b = next(57);
    return a - width < b - width ? a : b;
}

// In pixels.
static Vector2 SizeOfBorders(const spkSlicedSprite& box) {
    const spkSpriteDefinition* sprite = box.CurrentSprite();
    if (!sprite) return {};
    auto pixels = [](float size, float texel) { return size && texel ? std::max(size / texel, 1.0f) : 1; };
    return {pixels(sprite->boundsDataExtents.x, sprite->texelSize.x) * (box.borderLeft + box.borderRight),
            pixels(sprite->boundsDataExtents.y, sprite->texelSize.y) * (box.borderTop + box.borderBottom)};
}

Vector2 TextBoxManager::SizeForText(bool isThoughtBubble) const {
    float width = WidthForText() * 16;
    if (isThoughtBubble) width = ThoughtBubbleWidth(width);
    const float padding = 2 * m_boxPadding + additionalPaddingTop + additionalPaddingBottom;
    return Vector2::Max({width, RoundUp(textMesh->GetTrueBounds().Size().y + padding) * 16}, SizeOfBorders(*boxSprite));
}

// --- Places ---

void TextBoxManager::PlaceText() {
    constexpr float kNudge = 3 / 128.0f, kFront = -0.1f;  // in front of the box
    const Vector2 size = boxSprite->dimensions() * kPixel;
    const float y = QuantizeFloat(size.y - m_boxPadding - additionalPaddingTop, kPixel);
    const float width = WidthForText();
    Vector3 position = textMesh->transform()->LocalPosition();
    if (textMesh->anchor() == TextAnchor::UpperLeft) position = {m_boxPadding + additionalPaddingLeft, y, kFront};
    if (textMesh->anchor() == TextAnchor::UpperCenter) position = {width / 2, y, kFront};
    textMesh->transform()->SetLocalPosition(position + Vector3(kNudge, kNudge));
    if (continueTextMesh)
        continueTextMesh->transform()->SetLocalPosition(
            {width - continuePaddingRight - ContinueTextWidth(), continuePaddingBottom, kFront});
}

// The template says which part of the box lies left of the speaker; for one in the right half of the screen it is the
// other way round.
void TextBoxManager::PlaceBeside(const Showing& showing, float templateX, float templateWidth) {
    const float width = boxSprite->dimensions().x * kPixel;
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    const float part = templateWidth ? -templateX / (templateWidth * kPixel) : 0;
    float x = QuantizeFloat(-part * width, kPixel);
    if (showing.slideOrientation == BoxSlideOrientation::FORCE_LEFT)
        x = QuantizeFloat(-0.85f * width, kPixel);
    else if (showing.slideOrientation == BoxSlideOrientation::FORCE_RIGHT)
        x = QuantizeFloat(-0.1f * width, kPixel);
    else if (camera && showing.worldPosition.x > camera->transform()->Position().x)
        x = -(1 - part) * width;
    Vector3 position = boxSprite->transform()->LocalPosition();
    boxSprite->transform()->SetLocalPosition({x, position.y, position.z});
}

// It keeps its pixels when the camera goes away.
float TextBoxManager::ScaleFactor() {
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    return camera ? std::max(1.0f, std::floor(1 / camera->CurrentZoomScale)) * GrowthInHand() : 1;
}

// Others stand still while they speak, or are led about by scenes that have places for their words.
void TextBoxManager::FollowHero() {
    if (!m_parent || !m_parent->gameObject()->GetComponent<PlayerController>()) return;
    const Vector3 position = m_parent->Position();
    m_basePosition += position - std::exchange(m_speakerPosition, position);
}

// The player has gone to another room, and no longer sees who speaks.
bool TextBoxManager::IsLeftBehind() {
    GameManager& game = *GameManager::Instance();
    const std::vector<PlayerController*> heroes = PlayersHere();
    if (!m_parent || heroes.empty() || !game.MainCameraController() || !game.Dungeon()) return false;
    const Vector3 place = m_parent->Position();
    const bool isSeen = game.MainCameraController()->PointIsVisible(place);
    m_wasSpeakerSeen |= isSeen;
    if (isSeen || !m_wasSpeakerSeen) return false;
    const RoomHandler* room = game.Dungeon()->GetRoomFromPosition(ToIntVector2(place));
    return room && std::ranges::none_of(heroes, [&](const auto* hero) { return hero->CurrentRoom() == room; });
}

// Where a box was pushed aside its tail stays with the speaker, as far as the box reaches.
static void PointTail(const Transform& whole, const spkSlicedSprite& box, float push) {
    constexpr float kCorner = 0.5f;
    Transform* tail = whole.Find("Tail");
    if (!tail) return;
    const float first = box.transform()->LocalPosition().x + kCorner;
    const float last = first + box.dimensions().x * kPixel - 2 * kCorner;
    const Vector3 place = tail->LocalPosition();
    const float nearest = push == 0 ? 0 : std::clamp(QuantizeFloat(push, kPixel), first, std::max(first, last));
    tail->SetLocalPosition({nearest, place.y, place.z});
}

// A box that comes down from the upper edge would hide who speaks: it goes aside, towards the picture's middle, as far
// as there is room.
static float PushBeside(const Camera& camera, float speaker, float left, float right) {
    constexpr float kHalfSpeaker = 1, kEdge = 0.02f;
    const float first = camera.ViewportToWorld({kEdge, 0, 0}).x, last = camera.ViewportToWorld({1 - kEdge, 0, 0}).x;
    const bool goesRight = speaker < (first + last) / 2;
    const float push = goesRight ? left - speaker - kHalfSpeaker : right - speaker + kHalfSpeaker;
    return goesRight ? std::max(push, right - last) : std::min(push, left - first);
}

// How far something reaches into the margins: below 0 into the first one, above 0 into the last one. What is wider than
// the room between them keeps off the first, where the HUD has its numbers.
static float Excess(float from, float to, float first, float last) {
    const float over = std::max(to - 1 + last, 0.0f);
    return std::min(from - over - first, 0.0f) + over;
}

// The way by which a box between these corners has to be pushed back, in units.
static Vector2 ExcessOfBox(const Camera& camera, float speaker, Vector3 corner, Vector3 otherCorner) {
    constexpr float kMargin = 0.1f, kTop = 0.015f;
    const Vector2 screen = Vector2(static_cast<float>(OrvikCameraUtility::H_PIXELS()),
                                   static_cast<float>(OrvikCameraUtility::V_PIXELS())) *
                           kPixel;
    const Vector2 min = camera.WorldToViewport(corner), max = camera.WorldToViewport(otherCorner);
    const float width = max.x - min.x;
    const Hud* hud = Hud::Instance();
    const bool hasHud = hud && hud->IsCoreUIVisible();
    const HudMargins numbers = hasHud ? Hud::MarginsOfNumbers(width) : HudMargins();
    const HudMargins hearts = hasHud ? Hud::MarginsOfHearts() : HudMargins();
    // At the upper edge it stands beside the hearts, or below them where they leave too little room.
    const float left = std::max(numbers.left, hearts.left), right = std::max(numbers.right, hearts.right);
    const float top = width <= 1 - left - right ? kTop : std::max(kTop, hearts.top);

    Vector2 push = Vector2(Excess(min.x, max.x, kMargin, kMargin), Excess(min.y, max.y, kMargin, top)) * screen;
    push.x = Mathf::Lerp(push.x, PushBeside(camera, speaker, corner.x, otherCorner.x), push.y);
    if (!hasHud) return push;
    constexpr float kSlope = 0.03f;  // it goes aside little by little when the picture moves
    const float reach = std::clamp((max.y - push.y / screen.y - 1 + hearts.top) / kSlope, 0.0f, 1.0f);
    const float way = push.x / screen.x;
    push.x += Excess(min.x - way, max.x - way, Mathf::Lerp(numbers.left, left, reach),
                     Mathf::Lerp(numbers.right, right, reach)) *
              screen.x;
    return push;
}

void TextBoxManager::UpdateForCameraPosition() {
    if (!fitToScreen) return;
    const CameraController* controller = GameManager::Instance()->MainCameraController();
    const Camera* camera = controller ? controller->Camera() : nullptr;
    if (!camera) return;
    // As large as it is when it is open.
    const Vector3 corner = m_basePosition + boxSprite->transform()->LocalPosition() * ScaleFactor();
    const Vector3 otherCorner = corner + Vector3(boxSprite->dimensions() * (kPixel * ScaleFactor()));
    const Vector2 push = ExcessOfBox(*camera, m_basePosition.x, corner, otherCorner);
    transform()->SetPosition(OrvikUtility::QuantizeVector(m_basePosition - Vector3(push)));
    PointTail(*transform(), *boxSprite, push.x / ScaleFactor());
    if (!m_isScalingUp && !m_isScalingDown) transform()->SetLocalScale(Vector3(1, 1, 1) * ScaleFactor());
}

// In a fight it hides neither the hero nor what flies at him. In peace one sees him through it, and can still read it.
void TextBoxManager::MakeWay() {
    constexpr float kFaint = 0.2f, kGlassy = 0.4f, kFadesInSecond = 8, kReturnsInSecond = 1.5f;
    const Vector2 size = boxSprite->dimensions() * (kPixel * ScaleFactor());
    const Vector2 corner = boxSprite->transform()->Position();
    const Rect place(corner, size);
    const float wanted = IsAnybodyFighting() && FightInSight::IsIn(place) ? kFaint
                         : FightInSight::HasHero(place)                   ? kGlassy
                                                                          : 1;
    const float opacity = Mathf::MoveTowards(
        m_opacity, wanted,
        (wanted < m_opacity ? kFadesInSecond : kReturnsInSecond) * GameManager::INVARIANT_DELTA_TIME);
    if (opacity == m_opacity) return;
    m_opacity = opacity;
    for (spkBaseSprite* sprite : gameObject()->GetComponentsInChildren<spkBaseSprite>())
        sprite->SetColor({1, 1, 1, opacity});
    const float ink = Mathf::Lerp(kFaint, 1, Mathf::InverseLerp(kFaint, kGlassy, opacity));
    textMesh->SetColor({textColor.r, textColor.g, textColor.b, textColor.a * ink});
}

void TextBoxManager::EachFrameLate() {
    const Pixelator* renderer = Pixelator::Instance();
    const int usual = renderer && renderer->DoFinalNonFadedLayer ? Layers::Unfaded : Layers::Unoccluded;
    const bool isMapOpen = FloorMap::IsOpen();
    const int layer = isMapOpen || GameManager::Instance()->IsPaused() ? Layers::FG_Critical : usual;
    if (gameObject()->Layer() != layer) SetLayerRecursively(gameObject(), layer);
    if (IsLeftBehind()) return ClearTextBox(m_parent);
    FollowHero();
    UpdateForCameraPosition();
    MakeWay();
}
