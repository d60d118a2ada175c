/*
 * Plays the card that introduces a boss: a flash, a bar that widens into a coloured ground, texts
 * that glide in, portraits that slide together, and a last flash back to the game. InitializeTexts
 * supplies the names, offsets and boss picture and so belongs before CoreSequence, which lets one
 * run through at a time and hands over to Play. Play starts the parts as routines of their own and
 * keeps them in step by waiting for the same durations they use. BreakSequence gives the screen
 * and the UI back when a run is cut short.
 */
#include "ui/BossCardUIController.h"

#include "actors/HealthHaver.h"
#include "bosses/common/PortraitSlideSettings.h"
#include "core/OrvikCameraUtility.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Texture.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Routines.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvSprite.h"
#include "guikit/qvTextureSprite.h"
#include "guikit/qvVectorExtensions.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "run/GameManager.h"
#include "run/OrvikMemory.h"
#include "text/StringTableManager.h"
#include "ui/GameUIRoot.h"
#include "ui/OrvikQVTextureAnimator.h"
#include "view/Pixelator.h"
#include "view/Pixelator_Simple.h"
#include "world/pasts/CharacterAnimationRandomizer.h"

CLASS(BossCardUIController, TimeInvariantBehaviour, FLASH_DURATION, FLASHBAR_CROSS_DURATION, FLASHBAR_WAIT_DURATION,
      FLASHBAR_EXPAND_DURATION, TEXT_IN_DURATION, CHARACTER_INITIAL_MOVE_DURATION, CHARACTER_SLIDE_DURATION,
      CHARACTER_SLIDE_SPEED, BOSS_SLIDE_SPEED, PARALLAX_QUANTIZATION_STEP, uiCamera, topTriangle, bottomTriangle,
      womboBar, womboBG, bossSprite, bossStart, bossTarget, playerSprite, playerStart, playerTarget, coopSprite,
      parallaxSprites, parallaxSpeeds, parallaxStarts, parallaxEnds, lightStreaksSprite, lightStreakSpriteNames,
      floatingTexts, floatingTextStarts, floatingTextTargets, nameLabel, subtitleLabel, quoteLabel);

static const ShaderProperty kOverrideColor = "_OverrideColor", kWindowbox = "_WindowboxFrac";

static PlayerController* Primary() { return GameManager::Instance()->PrimaryPlayer(); }
// Null counts as not alive, so the players can be passed on without a check of their own.
static bool IsAlive(const PlayerController* player) { return player && player->healthHaver()->IsAlive(); }

static bool IsPartnerAlive() {
    GameManager* game = GameManager::Instance();
    return GameManager::IsLocalCoop() && IsAlive(game->SecondaryPlayer());
}

static void Place(const qvControl* control, Vector3 position) { control->transform()->SetPosition(position); }

// --- Texts ---

void BossCardUIController::InitializeTexts(PortraitSlideSettings* pss) {
    constexpr float kMaxWidth = 800, kLongNameWidth = 1000;
    m_topLeftTextPxOffset = pss->topLeftTextPxOffset;
    m_bottomRightTextPxOffset = pss->bottomRightTextPxOffset;
    if (const Dungeon* floor = GameManager::Instance()->Dungeon())
        nameLabel->Glitchy = subtitleLabel->Glitchy = floor->IsGlitchDungeon;

    // -1 means not remembered yet. The scale is read just once, since later calls would find the
    // one set below for an earlier boss.
    if (m_cachedNameLabelTextScale == -1) m_cachedNameLabelTextScale = nameLabel->TextScale();
    nameLabel->SetText(StringTableManager::GetEnemiesString(pss->bossNameString));
    float width = nameLabel->GetAutosizeWidth();
    bool isLong = width > kMaxWidth;
    nameLabel->PerCharacterOffset = {0, isLong ? 2.0f : 3.0f, 0};
    // A name 1250 wide is shown at 1000 / 1250 = 0.8 of the remembered scale, with a smaller
    // offset per character and its place moved by -12 pixels.
    nameLabel->SetTextScale(m_cachedNameLabelTextScale * (isLong ? kLongNameWidth / width : 1));
    if (isLong) m_topLeftTextPxOffset += IntVector2(0, -12);
    // Has to follow the lines above, because it clears the PerCharacterOffset they set when the
    // language calls for plain letters.
    InitializeTextsShared();
    subtitleLabel->SetText(StringTableManager::GetEnemiesString(pss->bossSubtitleString));
    quoteLabel->SetText(StringTableManager::GetEnemiesString(pss->bossQuoteString));
    // Only remembered here; ToggleCoreVisiblity puts it on the sprite and takes a missing picture
    // as a reason to hide all portraits.
    m_bossSprite = pss->bossArtSprite;
    m_bossSpritePxOffset = pss->bossSpritePxOffset;
}

// Scripts with fine strokes stand upright and plain.
void BossCardUIController::InitializeTextsShared() {
    using enum StringTableManagerTombrelSupportedLanguages;
    auto language = StringTableManager::CurrentLanguage();
    if (language != KOREAN && language != CHINESE && language != JAPANESE && language != RUSSIAN) return;
    for (qvLabel* label : {nameLabel.Get(), subtitleLabel.Get(), quoteLabel.Get()}) {
        label->PerCharacterOffset = {};
        label->transform()->SetRotation({});
        label->SetOutline(false);
        label->SetShadow(false);
    }
}

void BossCardUIController::ResetTextsToStart() {
    // Texts, starts and targets belong together by index, so the lists need the same order, and a
    // start for each text.
    for (size_t i = 0; i < floatingTexts.size(); ++i) floatingTexts[i]->SetPosition(floatingTextStarts[i]->Position());
    Place(playerSprite, playerStart->Position());
    // The partner's place is measured from playerSprite, which therefore has to be placed first.
    if (coopSprite->IsVisible()) Place(coopSprite, playerSprite->transform()->Position() + GetCoopOffset());
    Place(bossSprite, bossStart->Position());
}

Routine BossCardUIController::LerpTextsToTargets() {
    // The settings give their offsets in pixels; this turns them into the units of the positions.
    const float pixel = bossSprite->PixelsToUnits();
    const Vector3 topLeft = m_topLeftTextPxOffset.ToVector2() * pixel;
    const Vector3 bottomRight = m_bottomRightTextPxOffset.ToVector2() * pixel;
    co_await Over(TEXT_IN_DURATION, InvariantTime, [&](float part) {
        float progress = Mathf::SmoothStep(0, 1, part);
        for (size_t i = 0; i < floatingTexts.size(); ++i) {
            Vector3 place =
                Vector3::Lerp(floatingTextStarts[i]->Position(), floatingTextTargets[i]->Position(), progress);
            // The text at index 1 takes the bottom right offset, the others the top left one. It
            // is added in full from the first step, so the whole path is shifted and not just its
            // end.
            floatingTexts[i]->SetPosition(place + (i == 1 ? bottomRight : topLeft));
        }
    });
}

// --- The sequence ---

// All of it runs on the card, and so ends with it.
Routine BossCardUIController::CoreSequence(Ref<PortraitSlideSettings> pss, bool hidePlayer) {
    // A second call during a run ends here without effect. Play clears the flag near its end, and
    // BreakSequence clears it for a run that was cut short.
    if (std::exchange(m_isPlaying, true)) co_return;
    co_await StartRoutine(Play(pss, hidePlayer));
}

void BossCardUIController::TriggerSequence() {
    DropLostLayers();
    // Without settings the ground is blue, while texts and boss picture stay as InitializeTexts
    // last left them.
    StartRoutine(CoreSequence(nullptr, false));
}

// Gives back the UI camera, the game's UI, the overlay and the full screen at whatever point the
// run has reached, then frees m_isPlaying so that another run can begin.
void BossCardUIController::BreakSequence() {
    GameUIRoot::Instance()->ToggleUICamera(true);
    GameUIRoot::Instance()->ShowCoreUI();
    GameManager::Instance()->ShowAllUI(true);
    GameUIRoot::Instance()->ShowWindowsOfGame(true);
    m_overlay.Close();
    ToggleBoxing(false);
    m_isPlaying = false;
}

void BossCardUIController::Initialize() {
    // ToggleBoxing and Play use the material of m_pix, so this has to come before both.
    m_pix = uiCamera->GetComponent<Pixelator_Simple>();
    m_pix->Initialize();
    ToggleCoreVisiblity(false);
    ResetTextsToStart();
}

Routine BossCardUIController::Play(Ref<PortraitSlideSettings> pss, bool hidePlayer) {
    constexpr float kPause = 0.1f;
    Initialize();
    ToggleBoxing(true);
    GameUIRoot::Instance()->HideCoreUI();
    GameUIRoot::Instance()->ToggleUICamera(false);
    GameManager::Instance()->ShowAllUI(false);
    m_overlay.Open(this, OverlayPlace::Game, {.presses = false});
    Log::Message("BOSS卡片动画开始");
    // Initialize sizes the portraits only when there is a boss picture; this call does it in
    // either case.
    RecalculateScales();
    lightStreaksSprite->SetIsVisible(false);
    for (qvTextureSprite* layer : parallaxSprites) layer->SetIsVisible(false);
    playerSprite->SetIsVisible(false);
    coopSprite->SetIsVisible(false);

    Ref<Material> screen = m_pix->RenderMaterial();
    // The flash runs beside this routine. It is white after one FLASH_DURATION, when the parts of
    // the card are switched on behind it, and black after a second one, when the wait below ends.
    Ref<RunningRoutine> flash = StartRoutine(FlashWhiteToBlack(screen, false));
    OrvikMemory::HandleBossCardFlashAnticipation();
    co_await InvariantWaitForSeconds(FLASH_DURATION);
    Place(bossSprite, bossStart->Position());
    Place(playerSprite, playerStart->Position());
    if (coopSprite->IsVisible()) Place(coopSprite, playerSprite->transform()->Position() + GetCoopOffset());
    ToggleCoreVisiblity(true);
    // ToggleCoreVisiblity has just shown the players who are alive. They stay hidden until
    // HandleCharacterSlides brings them in.
    playerSprite->SetIsVisible(false);
    coopSprite->SetIsVisible(false);
    StartRoutine(HandleLightStreaks());
    co_await InvariantWaitForSeconds(FLASH_DURATION);

    // Stopped before the colour is cleared, or a last step of the fade could paint black over the
    // card again.
    StopRoutine(flash);
    screen->SetColor(kOverrideColor, Color::Clear());
    StartRoutine(WomboCombo(pss ? pss->bgColor : Color::Blue()));
    // The texts set off when the bar has crossed the screen, while WomboCombo goes on with its
    // pause and its widening.
    co_await InvariantWaitForSeconds(FLASHBAR_CROSS_DURATION);
    StartRoutine(LerpTextsToTargets());
    // Waits for the slower of the two: what is left of the bar's way, or the texts on theirs.
    co_await InvariantWaitForSeconds(std::max(FLASHBAR_WAIT_DURATION + FLASHBAR_EXPAND_DURATION, TEXT_IN_DURATION));
    co_await InvariantWaitForSeconds(kPause);
    co_await HandleCharacterSlides(hidePlayer);

    // This flash lasts three times FLASH_DURATION and is not waited for to its end. After the
    // first third the screen is white, which covers the change back to the game; black and the
    // fade to clear follow while the game is already shown.
    StartRoutine(FlashWhiteToBlack(screen, true));
    co_await InvariantWaitForSeconds(FLASH_DURATION);
    ToggleCoreVisiblity(false);
    // Ends the loop of HandleLightStreaks, which then hides its sprites itself.
    m_doLightStreaks = false;
    ResetTextsToStart();
    GameUIRoot::Instance()->ToggleUICamera(true);
    GameUIRoot::Instance()->ShowCoreUI();
    ToggleBoxing(false);
    m_isPlaying = false;
}

Routine BossCardUIController::InvariantWaitForSeconds(float seconds) {
    // An empty step on the clock the fades use, so that waits and fades of equal length end
    // together.
    co_await During(seconds, InvariantTime, [] {});
}

void BossCardUIController::EachFrame() {
    constexpr float kSpeed = 0.25f;
    static const ShaderProperty kAdditionalTime = "_AdditionalTime";
    TimeInvariantBehaviour::EachFrame();
    // Only the material made by ShowPlayerPortrait needs this. The time is summed up in the
    // material itself, at a quarter of the speed of INVARIANT_DELTA_TIME.
    if (Material* cosmos = playerSprite ? playerSprite->OverrideMaterial.Get() : nullptr)
        cosmos->SetFloat(kAdditionalTime,
                         cosmos->GetFloat(kAdditionalTime) + GameManager::INVARIANT_DELTA_TIME * kSpeed);
}

// --- What is seen ---

void BossCardUIController::DropLostLayers() {
    // The four lists are read by one index, so a lost sprite takes its speed, start and end with
    // it. Going from the back keeps the indices still to be visited valid.
    for (size_t i = parallaxSprites.size(); i-- > 0;) {
        if (parallaxSprites[i]) continue;
        auto drop = [i](auto& list) { list.erase(list.begin() + static_cast<ptrdiff_t>(i)); };
        drop(parallaxSprites);
        drop(parallaxSpeeds);
        drop(parallaxStarts);
        drop(parallaxEnds);
    }
}

// The argument rules the boss and the triangles, but the portraits of the players go by who is
// alive. Ground, bar, streaks and layers are only ever hidden here; the routines that move them
// show them.
void BossCardUIController::ToggleCoreVisiblity(bool visible) {
    DropLostLayers();
    if (m_bossSprite) {
        bossSprite->SetIsVisible(visible);
        bossSprite->SetTexture(m_bossSprite);
        ShowPlayerPortrait();
        coopSprite->SetIsVisible(IsPartnerAlive());
        if (coopSprite->IsVisible()) {
            const PlayerController* partner = GameManager::Instance()->SecondaryPlayer();
            if (!partner->BosscardSprites.empty()) coopSprite->SetTexture(partner->BosscardSprites.front());
            // One below the boss, so the partner is drawn behind it.
            coopSprite->SetZOrder(bossSprite->ZOrder() - 1);
        }
        // Comes after the textures are set, because the width of the boss follows from its
        // picture.
        RecalculateScales();
    } else {
        for (qvTextureSprite* portrait : {bossSprite.Get(), playerSprite.Get(), coopSprite.Get()})
            portrait->SetIsVisible(false);
    }
    topTriangle->SetIsVisible(visible);
    bottomTriangle->SetIsVisible(visible);
    if (visible) return;
    womboBG->SetIsVisible(false);
    womboBar->SetIsVisible(false);
    lightStreaksSprite->SetIsVisible(false);
    for (qvTextureSprite* layer : parallaxSprites) layer->SetIsVisible(false);
}

void BossCardUIController::ShowPlayerPortrait() {
    const PlayerController* player = Primary();
    playerSprite->SetIsVisible(IsAlive(player));
    // A player without pictures leaves the texture, material and animation as they were.
    if (!player || player->BosscardSprites.empty()) return;
    Texture* still = player->BosscardSprites.front();
    playerSprite->SetTexture(still);
    Ref<Material> cosmos;
    if (player->characterIdentity == PlayableCharacters::Zodov) {
        cosmos = New<Material>(ShaderCache::Acquire("Orvik/Internal/GlitchZodov"));
        cosmos->SetName("Default Texture Shader");
        cosmos->SetTexture("_MainTex", still);
        if (auto* looks = player->GetComponent<CharacterAnimationRandomizer>())
            cosmos->SetTexture("_ZodovTex", looks->CosmicTex);
        cosmos->SetFloat("_WaveIntensity", 0.1f);
        cosmos->SetFloat("_ColorIntensity", 0.015f);
    }
    // Null for the other characters, which takes away a material left from an earlier player.
    playerSprite->OverrideMaterial = cosmos;
    auto* animator = playerSprite->GetComponent<OrvikQVTextureAnimator>();
    animator->timeless = true;
    animator->textures = player->BosscardSprites;
    animator->fps = player->BosscardSpriteFPS;
}

// All portraits are as high as the screen. The player also gets its width, the partner a fixed
// shape and the boss the shape of its picture: on a height of 1080 the partner is 1921.5 wide, and
// a boss picture of 200 by 100 is 2160 wide.
void BossCardUIController::RecalculateScales() {
    constexpr float kCoopAspect = 427 / 240.0f;
    Vector2 screen = playerSprite->GetManager()->GetScreenSize();
    playerSprite->SetSize(screen);
    coopSprite->SetSize({screen.y * kCoopAspect, screen.y});
    if (const Texture* art = bossSprite->Texture())
        bossSprite->SetSize(
            {screen.y * static_cast<float>(art->Width()) / static_cast<float>(art->Height()), screen.y});
}

// Screens of other shapes get bars.
void BossCardUIController::ToggleBoxing(bool enable) {
    constexpr float kAspect = 16.0f / 9;
    const float aspect = OrvikCameraUtility::ASPECT();
    // Half the ratio of the two shapes, always with the smaller one on top. A 4:3 screen gives
    // 0.75 * 0.5 = 0.375 as a letterbox, a 21:9 screen about 0.381 as a windowbox.
    const float fraction = (aspect > kAspect ? kAspect / aspect : aspect / kAspect) * 0.5f;
    const bool hasPillars = enable && aspect > kAspect;
    // BreakSequence can come here before Initialize has found m_pix. A value of 1 stands for no
    // bars, as it does for the Pixelator below.
    if (m_pix) m_pix->RenderMaterial()->SetFloat(kWindowbox, hasPillars ? fraction : 1);
    Pixelator* screen = Pixelator::Instance();
    if (!enable) {
        screen->LerpToLetterbox(1, 0);
        screen->SetWindowbox(1);
    } else if (!Mathf::Approximately(aspect, kAspect)) {
        hasPillars ? screen->SetWindowbox(fraction) : screen->LerpToLetterbox(fraction, 0);
    }
}

// --- Flashes and streaks ---

Routine BossCardUIController::FlashWhiteToBlack(Ref<Material> targetMaterial, bool backToClear) {
    co_await FlashColorToColor(targetMaterial, Color::Clear(), Color::White(), FLASH_DURATION);
    co_await FlashColorToColor(targetMaterial, Color::White(), Color::Black(), FLASH_DURATION);
    // Without this step the screen stays black until someone clears the colour, as Play does after
    // the first flash.
    if (backToClear) co_await FlashColorToColor(targetMaterial, Color::Black(), Color::Clear(), FLASH_DURATION);
}

// Material and colours are taken by value, so the coroutine holds its own copies for as long as
// the step below refers to them.
Routine BossCardUIController::FlashColorToColor(Ref<Material> targetMaterial, Color startColor, Color targetColor,
                                                float fadeDuration) {
    co_await Over(fadeDuration, InvariantTime, [&](float part) {
        targetMaterial->SetColor(kOverrideColor, Color::Lerp(startColor, targetColor, part));
    });
}

// A bar crosses the screen, widens, and leaves the coloured ground.
Routine BossCardUIController::WomboCombo(Color background) {
    constexpr float kOverlap = 1.5f, kBarHeight = 10, kGroundOpacity = 0.8f;
    womboBG->SetIsVisible(true);
    womboBG->SetColor(Color::Black());
    womboBG->SetOpacity(1);
    // The black ground at 1 covers the streaks and layers at 0, and the bar crosses above it at 2.
    womboBG->SetZOrder(1);
    womboBar->SetZOrder(2);
    womboBar->SetIsVisible(true);
    womboBar->SetOpacity(1);
    lightStreaksSprite->SetZOrder(0);
    for (qvTextureSprite* layer : parallaxSprites) layer->SetZOrder(0);
    const Vector2 screen = womboBar->GetManager()->GetScreenSize();

    co_await Over(FLASHBAR_CROSS_DURATION, InvariantTime,
                  [&](float part) { womboBar->SetWidth(Mathf::Lerp(0, kOverlap * screen.x, part)); });
    co_await InvariantWaitForSeconds(FLASHBAR_WAIT_DURATION);
    co_await Over(FLASHBAR_EXPAND_DURATION, InvariantTime, [&](float part) {
        // The fourth power holds the change back to the end: halfway through, eased is 0.0625, so
        // the bar is still about 94% opaque and the ground 98.75%.
        const float progress = part, eased = Mathf::Pow(progress, 4.0f);
        womboBar->SetHeight(Mathf::Lerp(kBarHeight, kOverlap * screen.y, progress));
        womboBar->SetOpacity(Mathf::Clamp01(1 - eased));
        womboBG->SetOpacity(Mathf::Lerp(1, kGroundOpacity, eased));
        womboBG->SetColor(Color::Lerp(Color::Black(), background, eased));
    });
    // Ground and streaks trade places, so the streaks now run above the coloured ground instead of
    // being hidden by it.
    womboBG->SetZOrder(0);
    lightStreaksSprite->SetZOrder(1);
    womboBar->SetIsVisible(false);
    // The crossing sets only the width, so the height has to go back here for the next run.
    womboBar->SetSize({0, kBarHeight});
}

Routine BossCardUIController::HandleLightStreaks() {
    constexpr float kFrameTime = 0.1f;
    lightStreaksSprite->SetIsVisible(true);
    for (size_t i = 0; i < parallaxSprites.size(); ++i) {
        parallaxSprites[i]->SetIsVisible(true);
        Place(parallaxSprites[i], parallaxStarts[i]->Position());
    }
    m_doLightStreaks = true;
    // All layers begin at 0, which agrees with the start positions given to them above.
    std::vector<float> progress(parallaxSprites.size());
    size_t frame = 0;
    for (float frameTime = 0; m_doLightStreaks; co_await NextFrame()) {
        frameTime += m_deltaTime;
        if (frameTime > kFrameTime) {
            // Keeps what ran over the frame time, so the pictures do not fall behind. The step
            // after it needs at least one name in the list, as it divides by the count.
            frameTime -= kFrameTime;
            frame = (frame + 1) % lightStreakSpriteNames.size();
            lightStreaksSprite->SetSpriteName(lightStreakSpriteNames[frame]);
        }
        for (size_t i = 0; i < parallaxSprites.size(); ++i) {
            // A layer that passes its end begins again from the start: 0.95 + 0.1 becomes 0.05.
            // The exact value is kept and only the shown one is rounded to steps.
            progress[i] = std::fmod(progress[i] + parallaxSpeeds[i] * m_deltaTime, 1.0f);
            float step = qvNumberExtensions::Quantize(progress[i], PARALLAX_QUANTIZATION_STEP);
            Place(parallaxSprites[i], Vector3::Lerp(parallaxStarts[i]->Position(), parallaxEnds[i]->Position(), step));
        }
    }
    lightStreaksSprite->SetIsVisible(false);
    for (qvTextureSprite* layer : parallaxSprites) layer->SetIsVisible(false);
}

// --- The portraits meet ---

Routine BossCardUIController::HandleCharacterSlides(bool hidePlayer) {
    // hidePlayer concerns the first player only. If that portrait is hidden, GetCoopOffset is zero
    // and the partner takes its place.
    playerSprite->SetIsVisible(IsAlive(Primary()) && !hidePlayer);
    coopSprite->SetIsVisible(IsPartnerAlive());
    const Vector3 playerWay = (playerTarget->Position() - playerStart->Position()).Normalized();
    const Vector3 bossWay = (bossTarget->Position() - bossStart->Position()).Normalized();
    const float pixel = bossSprite->PixelsToUnits();
    const Vector3 bossOffset = m_bossSpritePxOffset.ToVector2() * pixel;
    co_await Over(CHARACTER_INITIAL_MOVE_DURATION, InvariantTime, [&](float part) {
        Place(bossSprite, Vector3::Lerp(bossStart->Position(), bossTarget->Position(), part) + bossOffset);
        Place(playerSprite, Vector3::Lerp(playerStart->Position(), playerTarget->Position(), part));
    });
    // Runs beside the slow drift that follows, once boss and first player have reached their
    // targets.
    StartRoutine(HandleDelayedCoopCharacterSlide());
    // These keep the exact places while the sprites get rounded ones. Adding to a rounded place
    // would lose movements smaller than a pixel.
    Vector3 boss = bossSprite->transform()->Position(), player = playerSprite->transform()->Position();
    co_await Over(CHARACTER_SLIDE_DURATION, InvariantTime, [&] {
        boss += bossWay * (m_deltaTime * CHARACTER_SLIDE_SPEED);
        player += playerWay * (m_deltaTime * BOSS_SLIDE_SPEED);
        Place(bossSprite, qvVectorExtensions::Quantize(boss, pixel));
        Place(playerSprite, qvVectorExtensions::Quantize(player, pixel));
    });
}

// The second player comes when the first one is there.
Routine BossCardUIController::HandleDelayedCoopCharacterSlide() {
    if (!GameManager::IsLocalCoop()) co_return;
    const Vector3 way = (playerTarget->Position() - playerStart->Position()).Normalized();
    const float pixel = playerSprite->PixelsToUnits();
    // Uses the markers of the first player, not the portrait, which has already moved on to its
    // target.
    Place(coopSprite, playerStart->Position() + GetCoopOffset());
    co_await Over(CHARACTER_INITIAL_MOVE_DURATION, InvariantTime, [&](float part) {
        Place(coopSprite, Vector3::Lerp(playerStart->Position(), playerTarget->Position(), part) + GetCoopOffset());
    });
    Vector3 partner = playerTarget->Position();
    // The way in is taken off the time, so the partner stops when the drift in
    // HandleCharacterSlides does. That needs CHARACTER_SLIDE_DURATION to be the longer of the two.
    co_await Over(CHARACTER_SLIDE_DURATION - CHARACTER_INITIAL_MOVE_DURATION, InvariantTime, [&] {
        partner += way * (m_deltaTime * BOSS_SLIDE_SPEED);
        // The offset is added after the rounding and is not part of partner, or it would pile up
        // with each step.
        Place(coopSprite, qvVectorExtensions::Quantize(partner, pixel) + GetCoopOffset());
    });
}

Vector3 BossCardUIController::GetCoopOffset() const {
    // Also guards the next line: the portrait is made visible only for a primary player who is
    // alive.
    if (!playerSprite->IsVisible()) return {};
    const PerCharacterCoopPositionData& place = Primary()->CoopBosscardOffset;
    // A side effect of asking for the offset: the portrait is mirrored for characters that want
    // it.
    if (place.flipCoopCultist) coopSprite->transform()->SetLocalScale({-1, 1, 1});
    constexpr Vector2 kBeside(0.245f, 0.09f);  // of the card, on which each is drawn in the same corner
    // On a card of 1921.5 by 1080 this is about 470.8 by 97.2, before the conversion from pixels.
    const Vector2 beside = kBeside * coopSprite->Size() * coopSprite->PixelsToUnits();
    Vector3 target = playerTarget->LocalPosition();
    // The shares belong to the target's distance from its parent, with x turned round: a target at
    // (-4, 2) with shares of 0.5 gives (2, 1), and beside is added to that.
    return Vector3(-target.x * place.percentOffset.x, target.y * place.percentOffset.y, 0) + Vector3(beside);
}
