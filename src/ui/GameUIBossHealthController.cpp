/*
 * Shows the health of the registered bosses as bars in one frame, with a name that fades and a
 * card that presents a boss. A boss owns the bar of its index, and the lists of bars, active flags
 * and last values must stay equally long. Each late frame reads the bosses' health and passes it
 * to UpdateBossHealth, which starts a bar at its first health above zero and afterwards follows
 * it. The filling routines read their target from a shared field, so damage can change it while
 * they run.
 */
#include "ui/GameUIBossHealthController.h"

#include "actors/HealthHaver.h"
#include "bosses/common/PortraitSlideSettings.h"
#include "core/OrvikCameraUtility.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/Camera.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvSlicedSprite.h"
#include "guikit/qvSpriteAnimation.h"
#include "input/InputManagerEx.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/WhoPlays.h"
#include "text/StringTableManager.h"
#include "ui/BossCardUIController.h"
#include "ui/HudRow.h"
#include "view/camera/CameraController.h"

CLASS(GameUIBossHealthController, Component, tankSprite, barSprites, bossNameLabel, fillTime, damagedVFX,
      BossCardPrefab, IsVertical, Opacity, OpacityChangeSpeed, MinOpacity, EnglishAtlas, EnglishFont,
      OtherLanguageAtlas, OtherLanguageFont);

using enum StringTableManagerTombrelSupportedLanguages;

void GameUIBossHealthController::WhenCreated() {
    // A value of 1 means full, so the first real health does not count as a rise.
    m_cachedPercentHealths.resize(barSprites.size(), 1);
    m_barsActive.resize(barSprites.size());
}

void GameUIBossHealthController::WhenEnabled() {
    transform()->SetLocalScale(Vector3::One() * (0.72f * InputManagerEx::screenScale));
}

void GameUIBossHealthController::EachFrameLate() {
    if (!GameManager::HasInstance()) return;
    // The timer runs down before the health is read, so a hit can show in the same frame in which
    // the wait ends.
    m_vfxTimer -= OrvikTime::DeltaTime();
    FollowHealth();
    PlaceName();
    FadeName();
    UpdateOpacity();
}

// --- The bosses ---

void GameUIBossHealthController::RegisterBossHealthHaver(HealthHaver* healthHaver, const std::string& bossName) {
    if (!bossName.empty()) SetBossName(bossName);
    // Registering a boss again changes at most the name; it gets no second bar.
    if (std::ranges::find(m_healthHavers, Ref(healthHaver)) != m_healthHavers.end()) return;
    m_healthHavers.push_back(healthHaver);
    const size_t count = m_healthHavers.size();
    if (barSprites.size() < count) {
        qvSlicedSprite* first = barSprites[0];
        auto* bar = static_cast<qvSlicedSprite*>(first->Parent()->AddPrefab(first->gameObject()));
        bar->transform()->SetLocalScale(Vector3::One());
        // The copy starts on top of the first bar, and UpdateBarSizes moves it to its own part
        // later.
        bar->SetRelativePosition(first->RelativePosition());
        barSprites.push_back(bar);
        m_cachedPercentHealths.push_back(1);
        m_barsActive.push_back(false);
    }
    // The bar may have served before, so it is set back and has to be triggered again.
    m_cachedPercentHealths[count - 1] = 1;
    m_barsActive[count - 1] = false;
}

void GameUIBossHealthController::DeregisterBossHealthHaver(HealthHaver* healthHaver) {
    if (auto found = std::ranges::find(m_healthHavers, Ref(healthHaver)); found != m_healthHavers.end()) {
        // The entry is emptied but not erased, because the other bosses find their bars by index:
        // when the first of three leaves, the others keep bars 1 and 2.
        UpdateBossHealth(found - m_healthHavers.begin(), 0);
        *found = nullptr;
    }
    // The list is dropped only when no registered boss is alive. FollowHealth then runs the first
    // bar down to zero if it still shows health.
    if (std::ranges::any_of(m_healthHavers, [](const auto& boss) { return boss && boss->IsAlive(); })) return;
    ClearExtraBarData();
    m_healthHavers.clear();
}

void GameUIBossHealthController::ClearExtraBarData() {
    for (size_t i = 1; i < barSprites.size(); ++i)
        if (barSprites[i]) barSprites[i]->gameObject()->Destroy();
    // All three lists shrink together, so that an index valid for one is valid for the others.
    barSprites.resize(1);
    m_cachedPercentHealths.resize(1);
    m_barsActive.resize(1);
}

void GameUIBossHealthController::DisableBossHealth() {
    ClearExtraBarData();
    // With the first bar inactive, the next health above zero triggers it again and fills it from
    // empty.
    m_barsActive[0] = false;
    m_cachedPercentHealths[0] = 0;
    m_activeBarSprites = 0;
    m_healthHavers.clear();
    tankSprite->SetIsVisible(false);
}

void GameUIBossHealthController::ForceUpdateBossHealth(float currentBossHealth, float maxBossHealth,
                                                       const std::string& bossName) {
    if (!bossName.empty()) SetBossName(bossName);
    // The health goes straight to the first bar as a fraction: 50 of 200 gives 0.25.
    UpdateBossHealth(0, currentBossHealth / maxBossHealth);
}

// --- The bars ---

// The health of what nothing can hurt just now is of iron, and locked.
static void ShowWhetherShut(qvSlicedSprite& bar, bool isShut) {
    constexpr std::string_view kShut = "_shut";
    std::string picture = bar.SpriteName();
    // Nothing is done when the name already fits, so the ending is never added twice nor cut from
    // a name without it.
    if (picture.ends_with(kShut) == isShut) return;
    isShut ? picture.append(kShut) : picture.erase(picture.size() - kShut.size());
    bar.SetSpriteName(picture);
}

void GameUIBossHealthController::FollowHealth() {
    if (m_healthHavers.empty()) {
        // This happens once, since the stored value is 0 afterwards.
        if (m_barsActive[0] && m_cachedPercentHealths[0] > 0) UpdateBossHealth(0, 0);
        return;
    }
    for (size_t i = 0; i < m_healthHavers.size(); ++i) {
        const HealthHaver* boss = m_healthHavers[i];
        if (!boss) continue;
        ShowWhetherShut(*barSprites[i], boss->IsAlive() && !boss->IsVulnerable());
        UpdateBarSizes(i);
        // Each boss fills at most its share of the whole: with two bars, 50 of 100 health gives
        // 0.5 / 2 = 0.25.
        UpdateBossHealth(i, boss->GetCurrentHealth() / boss->GetMaxHealth() / static_cast<float>(barSprites.size()));
    }
}

void GameUIBossHealthController::UpdateBarSizes(size_t barIndex) {
    qvSlicedSprite &bar = *barSprites[barIndex], &first = *barSprites[0];
    // With 2 active bars and a first bar 400 wide, the second starts 200 to its right. The lower
    // limit of 1 avoids dividing by zero before a bar is triggered.
    const float part = static_cast<float>(barIndex) / static_cast<float>(std::max(m_activeBarSprites, 1));
    Vector3 place = bar.RelativePosition();
    place.x = first.RelativePosition().x + first.Width() * part;
    bar.SetRelativePosition(place);
}

void GameUIBossHealthController::UpdateBossHealth(size_t barIndex, float percent) {
    qvSlicedSprite* bar = barSprites[barIndex];
    const float before = m_cachedPercentHealths[barIndex];
    if (m_barsActive[barIndex]) {
        // Health that rises is filled up gradually from where the bar stands, while a loss shows
        // at once unless a filling is running.
        if (percent > 0 && percent > before) StartRoutine(FillBossBar(bar));
        // The target is set even during a filling, whose routine reads it at each step.
        m_targetPercent = std::max(percent, 0.0f);
        if (!m_isAnimating) bar->SetFillAmount(m_targetPercent);
    } else if (percent > 0) {
        TriggerBossHealth(barIndex, percent);
    } else {
        Log::Warning("uh... activating a boss health bar at 0 health. this seems dumb");
        return;
    }
    // The old value has to be compared before it is replaced below. The timer lets damage in every
    // frame show only now and then.
    if (percent < before && damagedVFX && m_vfxTimer <= 0) ShowHit(bar);
    m_cachedPercentHealths[barIndex] = percent;
}

void GameUIBossHealthController::TriggerBossHealth(size_t barIndex, float targetPercent) {
    // A second call must not count the bar twice, as the count sets the width of the parts.
    if (m_barsActive[barIndex]) return;
    m_barsActive[barIndex] = true;
    ++m_activeBarSprites;
    // The count has already grown, so the bars registered earlier move to their new places too.
    for (size_t i = 0; i < m_healthHavers.size(); ++i) UpdateBarSizes(i);
    // The routine starts from the bar's present fill, so this has to come before it.
    barSprites[barIndex]->SetFillAmount(0);
    tankSprite->SetIsVisible(true);
    tankSprite->Invalidate();
    barSprites[barIndex]->Invalidate();
    m_targetPercent = targetPercent;
    StartRoutine(FillBossBar(barSprites[barIndex]));
}

// Damage that comes meanwhile moves the target.
Routine GameUIBossHealthController::FillBossBar(Ref<qvSlicedSprite> barSprite) {
    m_isAnimating = true;
    // The start is fixed while the target may move: from 0 to 0.8 the bar stands at 0.4 halfway.
    const float start = barSprite->FillAmount();
    co_await Over(fillTime, [&](float part) {
        // ClearExtraBarData can destroy the bar while this runs, so it is tested at each step.
        if (barSprite) barSprite->SetFillAmount(Mathf::SmoothStep(start, m_targetPercent, part));
    });
    m_isAnimating = false;
}

void GameUIBossHealthController::ShowHit(qvSlicedSprite* barSprite) {
    constexpr float c_minTimeBetweenHitVfx = 0.25f;
    auto* hit = static_cast<qvSprite*>(barSprite->GetManager()->AddPrefab(damagedVFX));
    HudRow::FitSize(hit);
    const Bounds bar = barSprite->GetBounds();
    // The hit appears at the end of the filled part: a bar that starts at 2, is 10 long and 0.3
    // full puts it at 5.
    Vector3 end = bar.center;
    if (IsVertical)
        end.y = bar.Min().y + barSprite->FillAmount() * bar.Size().y;
    else
        end.x = bar.Min().x + barSprite->FillAmount() * bar.Size().x;
    hit->transform()->SetPosition(end);
    hit->BringToFront();
    hit->SetOpacity(Opacity);
    hit->GetComponent<qvSpriteAnimation>()->Play();
    // One timer serves all bars, so together they show at most one hit in a quarter of a second.
    m_vfxTimer = c_minTimeBetweenHitVfx;
}

// --- Players behind it ---

// Only where the bars stand on the screen: along the lower edge, and along the right one.
bool GameUIBossHealthController::IsBehind(const PlayerController* player) const {
    const Camera* camera = GameManager::Instance()->MainCameraController()->Camera();
    const Vector2 view = camera->WorldToViewport(player->specRigidbody()->HitboxPixelCollider()->UnitCenter());
    // The limits below are meant for 16:9, where this factor is 1. On a 21:9 screen it is 1.3125,
    // so a player at 0.6 across counts as 0.131 from the middle instead of 0.1.
    const float aspect = OrvikCameraUtility::ASPECT() / (16.0f / 9);
    const float fromMiddle = aspect * (view.x - 0.5f), fromRight = aspect * (1 - view.x);
    const bool isSmall = GameManager::Options()->SmallUIEnabled;
    if (IsVertical)
        return isSmall ? view.y > 0.32f && view.y < 0.7f && fromRight > -0.05f && fromRight < 0.04f
                       : view.y > 0.14f && view.y < 0.9f && fromRight > -0.05f && fromRight < 0.075f;
    return isSmall ? view.y > -0.05f && view.y < 0.06f && std::abs(fromMiddle) <= 0.115f
                   : view.y > -0.05f && view.y < 0.11f && std::abs(fromMiddle) <= 0.23f;
}

void GameUIBossHealthController::UpdateOpacity() {
    const std::vector<Ref<PlayerController>>& players = GameManager::Instance()->AllPlayers();
    const bool isInTheWay = std::ranges::any_of(
        players, [this](const auto& player) { return player && player->specRigidbody() && IsBehind(player); });
    // A fight elsewhere hides the bars completely, even when a player stands behind them.
    const float wanted = IsFightElsewhere() ? 0 : isInTheWay ? MinOpacity : 1;
    // The change is gradual: at a speed of 2, going from 1 to 0.6 takes 0.2 seconds.
    Opacity = Mathf::MoveTowards(Opacity, wanted, OpacityChangeSpeed * OrvikTime::DeltaTime());
    for (qvSlicedSprite* bar : barSprites) bar->SetOpacity(Opacity);
    tankSprite->SetOpacity(Opacity);
}

// --- The name ---

void GameUIBossHealthController::SetBossName(const std::string& bossName) {
    CheckLanguageFonts();
    if (const Dungeon* floor = GameManager::Instance()->Dungeon()) bossNameLabel->Glitchy = floor->IsGlitchDungeon;
    bossNameLabel->SetText(bossName);
    // Setting a name, even the same one, shows it for its full time again.
    m_nameTime = 0;
}

// Once the fight has begun, everybody has read it, and what flies there matters more.
void GameUIBossHealthController::FadeName() {
    constexpr float kShown = 3, kFade = 1;
    // The time counts only while the frame is visible and no bar is filling, so the name stays
    // through the opening.
    if (tankSprite->IsVisible() && !m_isAnimating) m_nameTime += OrvikTime::DeltaTime();
    // The name is opaque for 3 seconds and gone after 4; at 3.25 its opacity is 0.75.
    bossNameLabel->SetOpacity(1 - Mathf::Clamp01((m_nameTime - kShown) / kFade));
}

// The letters of other languages stand lower in their lines.
void GameUIBossHealthController::PlaceName() {
    constexpr float kHigher = 12;
    Vector3 place = bossNameLabel->RelativePosition();
    // The first height is kept and used as the base each time; otherwise the name would climb by
    // 12 in every frame.
    if (!m_defaultBossNameY) m_defaultBossNameY = place.y;
    const auto language = GameManager::Options()->m_currentLanguage;
    const bool isHigher = language != ENGLISH && language != JAPANESE && language != RUSSIAN;
    place.y = *m_defaultBossNameY - (isHigher ? kHigher : 0);
    bossNameLabel->SetRelativePosition(place);
}

void GameUIBossHealthController::CheckLanguageFonts() {
    // The label's own font is saved as the English one, so this must run before anything else
    // changes it.
    if (!EnglishFont) {
        EnglishFont = bossNameLabel->Font();
        EnglishAtlas = bossNameLabel->Atlas();
        OtherLanguageFont = bossNameLabel->GetManager()->DefaultFont();
        OtherLanguageAtlas = bossNameLabel->GetManager()->DefaultAtlas();
    }
    const auto language = StringTableManager::CurrentLanguage();
    const bool keepsFont = language == JAPANESE || language == CHINESE || language == KOREAN || language == RUSSIAN;
    // The stored language starts as English, so an English game leaves the label alone. For the
    // four languages above it keeps the font it has.
    if (language != m_cachedLanguage && !keepsFont) {
        bossNameLabel->SetAtlas(language == ENGLISH ? EnglishAtlas : OtherLanguageAtlas);
        bossNameLabel->SetFont(language == ENGLISH ? EnglishFont : OtherLanguageFont);
    }
    // This is stored even when the font was kept, so a return to English is noticed and sets its
    // font.
    m_cachedLanguage = language;
}

// --- The boss card ---

Routine GameUIBossHealthController::TriggerBossPortraitCR(Ref<PortraitSlideSettings> pss, bool hidePlayer) {
    GameObject* card = GameObject::Instantiate(BossCardPrefab, Vector3(-100, -100));
    // The card is remembered so that EndBossPortraitEarly can stop it while this routine still
    // waits for its sequence.
    m_extantBosscard = card->GetComponent<BossCardUIController>();
    m_extantBosscard->InitializeTexts(pss);
    co_await m_extantBosscard->CoreSequence(pss, hidePlayer);
}

void GameUIBossHealthController::EndBossPortraitEarly() {
    if (!m_extantBosscard) return;
    // The sequence is stopped first, as the card that runs it is destroyed next.
    m_extantBosscard->BreakSequence();
    m_extantBosscard->gameObject()->Destroy();
}
