/*
 * Keeps a row of heart and armour sprites in step with a HealthHaver. UpdateHealth first adds or
 * removes sprites until their number fits, then picks their pictures, fits their sizes and starts
 * or stops the beat of the last half heart. The armour follows the hearts in the row, so a change
 * in the number of hearts takes the armour off and has it put back behind them. What a heart
 * showed before tells whether something was lost, and a loss leaves an animation at its place. New
 * sprites also join the motion groups of GameUIRoot, whose panels then carry them.
 */
#include "ui/GameUIHeartController.h"

#include "actors/HealthHaver.h"
#include "bosses/common/BossKillCam.h"
#include "combat/guns/Gun.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Routines.h"
#include "guikit/qvPanel.h"
#include "guikit/qvSprite.h"
#include "guikit/qvTweenGroup.h"
#include "player/PlayerController.h"
#include "ui/GameUIRoot.h"
#include "ui/HudRow.h"

CLASS(GameUIHeartController, Component, heartSpritePrefab, damagedHeartAnimationPrefab, damagedPrefabOffset,
      armorSpritePrefab, damagedArmorAnimationPrefab, damagedArmorPrefabOffset, crestSpritePrefab,
      damagedCrestAnimationPrefab, fullHeartSpriteName, halfHeartSpriteName, emptyHeartSpriteName, IsRightAligned);

void GameUIHeartController::WhenCreated() {
    m_panel = GetComponent<qvPanel>();
    // Fills the picture names from the component's own settings, because the first UpdateHealth
    // uses them before it chooses them anew. armorSpritePrefab must be set by now, as its picture
    // is read here.
    ProcessHeartSpriteModifications(nullptr);
}

void GameUIHeartController::OrvikOnLevelWasLoaded() {
    // Entries without a sprite have to go, because the first entry is later measured for the whole
    // row without a check.
    std::erase_if(extantHearts, [](const auto& heart) { return !heart; });
    std::erase_if(extantArmors, [](const auto& piece) { return !piece; });
}

void GameUIHeartController::UpdateScale() {
    for (const auto* row : {&extantHearts, &extantArmors})
        for (qvSprite* sprite : *row)
            if (sprite) HudRow::FitSize(sprite);
}

void GameUIHeartController::ProcessHeartSpriteModifications(PlayerController* associatedPlayer) {
    // The swap is tested first and so outranks the gun.
    if (associatedPlayer && associatedPlayer->HealthAndArmorSwapped) {
        m_currentFullHeartName = "heart_shield_full_001";
        m_currentHalfHeartName = "heart_shield_half_001";
        m_currentEmptyHeartName = "heart_shield_empty_001";
        m_currentArmorName = "armor_shield_heart_idle_001";
        return;
    }
    const Gun* gun = associatedPlayer ? associatedPlayer->CurrentGun() : nullptr;
    if (gun && gun->IsUndertaleGun) {
        // These are the two names that change here; the empty heart and the armour keep what an
        // earlier call gave them.
        m_currentFullHeartName = "heart_full_yellow_001";
        m_currentHalfHeartName = "heart_half_yellow_001";
        return;
    }
    m_currentFullHeartName = fullHeartSpriteName;
    m_currentHalfHeartName = halfHeartSpriteName;
    m_currentEmptyHeartName = emptyHeartSpriteName;
    m_currentArmorName = armorSpritePrefab->SpriteName();
}

// --- Places ---

static DungeonDataDirection WayOut(bool isRightAligned) {
    return isRightAligned ? DungeonDataDirection::EAST : DungeonDataDirection::WEST;
}

float GameUIHeartController::WidthOfHearts() const {
    if (extantHearts.empty()) return 0;
    // The first heart stands for the width of the others. The gap after the last one is included,
    // so the result is where the armour begins: three hearts 30 wide with a pixel of 3 give 99.
    return (extantHearts[0]->Width() + HudRow::Pixel()) * static_cast<float>(extantHearts.size());
}

// What is lost flies apart behind its place, also when that goes with it.
void GameUIHeartController::PlayLoss(qvSprite* lost, qvSprite* animationPrefab, Vector3 offset, bool isLeaving) {
    // The animation normally joins the panel that carries the lost sprite. For a sprite that is
    // leaving it joins the main panel, so that it doesn't depend on the place that goes.
    qvPanel* way = GameUIRoot::Instance()->GetMotionGroupParent(lost);
    if (!animationPrefab || !way) return;
    GameObject* copy = GameObject::Instantiate(animationPrefab->gameObject(), transform()->Parent());
    copy->SetLayer(gameObject()->Layer());
    auto* animation = copy->GetComponent<qvSprite>();
    way->BringToFront();
    (isLeaving ? m_panel.Get() : way)->AddControl(animation);
    animation->SetZOrder(lost->ZOrder() - 1);
    HudRow::FitSize(animation);
    // This position is relative to the carrying panel. Inside the main panel that panel's own
    // position must be added: a panel at 100 with the sprite at 4 gives 104.
    const Vector3 place = lost->RelativePosition() + offset;
    animation->SetRelativePosition(isLeaving ? way->RelativePosition() + place : place);
}

// Each stands at the inner end of the way that leads it off the screen.
std::optional<Vector2> GameUIHeartController::InnerCorner() const {
    std::optional<Vector2> corner;
    for (const auto* row : {&extantHearts, &extantArmors}) {
        for (qvSprite* sprite : *row) {
            qvPanel* way = sprite ? GameUIRoot::Instance()->GetMotionGroupParent(sprite) : nullptr;
            if (!way) continue;
            const Vector2 place = way->GetAbsolutePosition(), end = place + way->size;
            // The first panel found sets the corner and the others push it further in. A
            // left-aligned row takes the largest right edge, a right-aligned one the smallest left
            // edge, and both take the largest y: right edges at 40 and 75 give 75.
            if (!corner) corner = Vector2(IsRightAligned ? place.x : end.x, end.y);
            corner->x = IsRightAligned ? std::min(corner->x, place.x) : std::max(corner->x, end.x);
            corner->y = std::max(corner->y, end.y);
        }
    }
    return corner;
}

// --- One more, one less ---

qvSprite* GameUIHeartController::AddHeart() {
    // The armour is counted, cleared and added again, since its place depends on the width of the
    // hearts. It comes back as plain pieces; ShowArmor turns the last one into a crest again.
    size_t armor = extantArmors.size();
    ClearAllArmor();
    qvSprite* heart = HudRow::Add(m_panel, heartSpritePrefab, IsRightAligned, WidthOfHearts());
    // The older hearts make room before the new one joins the list, otherwise it would be shifted
    // too.
    if (IsRightAligned) HudRow::Shift(extantHearts, -(heart->Width() + HudRow::Pixel()));
    extantHearts.push_back(heart);
    GameUIRoot::Instance()->AddControlToMotionGroups(heart, WayOut(IsRightAligned));
    while (extantArmors.size() < armor) AddArmor();
    return heart;
}

void GameUIHeartController::RemoveHeart() {
    if (extantHearts.empty()) return;
    // Measured before the removal, after which there may be no heart left to measure.
    float step = extantHearts[0]->Width() + HudRow::Pixel();
    HudRow::Remove(extantHearts);
    if (IsRightAligned)
        HudRow::Shift(extantHearts, step);
    else if (!extantHearts.empty())
        HudRow::Shift(extantArmors, -step);
    // No armour is put back here. UpdateHealth does that, which is why its loops for armour come
    // after those for hearts.
    ClearAllArmor();
}

void GameUIHeartController::AddArmor() {
    // Without a piece to measure the step is 0, which does no harm as it is multiplied by a count
    // of 0. With three hearts and two pieces, the next piece starts after three heart steps and
    // two armour steps.
    float step = extantArmors.empty() ? 0 : extantArmors[0]->Width() + HudRow::Pixel();
    qvSprite* piece = HudRow::Add(m_panel, armorSpritePrefab, IsRightAligned,
                                  WidthOfHearts() + step * static_cast<float>(extantArmors.size()));
    if (IsRightAligned) {
        HudRow::Shift(extantArmors, -(piece->Width() + HudRow::Pixel()));
        HudRow::Shift(extantHearts, -(piece->Width() + HudRow::Pixel()));
    }
    extantArmors.push_back(piece);
    GameUIRoot::Instance()->AddControlToMotionGroups(piece, WayOut(IsRightAligned));
}

void GameUIHeartController::RemoveArmor() {
    if (extantArmors.empty()) return;
    if (qvSprite* lost = extantArmors.back()) {
        // The picture is what marks a crest; nothing else about the piece records it. The loss is
        // played before the removal, while the sprite can still tell its place.
        bool isCrest = lost->SpriteName() == crestSpritePrefab->SpriteName();
        PlayLoss(lost, isCrest ? damagedCrestAnimationPrefab : damagedArmorAnimationPrefab, damagedArmorPrefabOffset,
                 true);
    }
    float step = extantArmors[0]->Width() + HudRow::Pixel();
    HudRow::Remove(extantArmors);
    if (!IsRightAligned) return;
    HudRow::Shift(extantArmors, step);
    HudRow::Shift(extantHearts, step);
}

// Goes through RemoveArmor, so a loss is played for the pieces and a right-aligned row closes up
// step by step.
void GameUIHeartController::ClearAllArmor() {
    while (!extantArmors.empty()) RemoveArmor();
}

// --- As it is now ---

void GameUIHeartController::UpdateHealth(HealthHaver* hh) {
    const bool isDoomed = hh->NextShotKills && hh->IsAlive();  // whom the shot has killed has nothing left
    // Someone alive whom the next shot kills is shown with half a heart and no armour, whatever
    // the real values are.
    float health = isDoomed ? 0.5f : hh->GetCurrentHealth(), armor = hh->NextShotKills ? 0 : hh->Armor();
    // Rounded up, so a maximum of 2.5 takes three hearts. A negative value becomes 0 before the
    // cast, which would otherwise make no sensible count of it.
    const auto wantedHearts = static_cast<size_t>(std::max(Mathf::CeilToInt(hh->GetMaxHealth()), 0));
    const auto wantedArmor = static_cast<size_t>(std::max(Mathf::CeilToInt(armor), 0));
    while (extantHearts.size() < wantedHearts) {
        qvSprite* heart = AddHeart();
        auto count = static_cast<float>(extantHearts.size());
        if (health >= count) continue;
        // A new heart gets its picture at once, lest ShowHealth take a fresh full one for a loss.
        // With a health of 2.5 the third heart is half, as 3.5 > 3, and the fourth empty, as 3.5 <
        // 4.
        bool isHalf = health + 1 > count && health != std::floor(health);
        heart->SetSpriteName(isHalf ? m_currentHalfHeartName : m_currentEmptyHeartName);
    }
    while (extantHearts.size() > wantedHearts) RemoveHeart();
    while (extantArmors.size() < wantedArmor) AddArmor();
    while (extantArmors.size() > wantedArmor) RemoveArmor();

    // The hearts still use the names of the previous call, while the armour below already uses the
    // new one. A change of gun therefore reaches the hearts one update later.
    ShowHealth(health);
    ProcessHeartSpriteModifications(As<PlayerController>(hh->gameActor()));
    ShowArmor(armor > 0 && hh->HasCrest);
    UpdateScale();
    m_owner = As<PlayerController>(hh->gameActor());
    constexpr float kHalf = 0.5f;
    const bool isLastHalf = health > 0 && health <= kHalf && armor <= 0 && !extantHearts.empty();
    // Going on only when the state changes keeps a running beat from starting over, with its first
    // sound, at each update.
    if (std::exchange(m_isLastHalf, isLastHalf) == isLastHalf) return;
    StopRoutine(m_beating);
    if (isLastHalf) m_beating = StartRoutine(BeatLastHeart());
}

// Warns of the next hit, as long as it would be the last one. It is heard while somebody may deal it: first loud, then
// as a reminder. The band steps back for its very first beat only.
Routine GameUIHeartController::BeatLastHeart() {
    constexpr float kPause = 0.95f;
    constexpr int kWarnings = 8;
    int beats = 0;
    bool isFirst = true;
    // Has no end of its own; UpdateHealth stops it through m_beating.
    for (;;) {
        if (GameUIRoot::Instance()->IsCoreUIVisible() && extantHearts[0]) {
            extantHearts[0]->GetComponent<qvTweenGroup>()->Play();
            const bool isInDanger = m_owner && m_owner->IsInCombat() && !BossKillCam::BossDeathCamRunning;
            // Out of danger the heart still beats, but silently, and the count starts again. In
            // the first fight beat 1 has the first sound, beats 2 to 8 the loud one and later ones
            // the reminder; in a later fight beats 1 to 8 are loud.
            beats = isInDanger ? beats + 1 : 0;
            if (beats > 0)
                Audio::Post(std::exchange(isFirst, false) ? "Play_UI_heart_low_first_01"
                            : beats <= kWarnings          ? "Play_UI_heart_low_01"
                                                          : "Play_UI_heart_low_02",
                            gameObject());
        }
        // Stands outside the condition, since a hidden HUD would otherwise make the loop spin
        // without a pause.
        co_await Seconds(kPause);
    }
}

void GameUIHeartController::ShowHealth(float health) {
    // With a health of 2.5, hearts 0 and 1 are full, heart 2 is half and the rest are empty. A
    // negative health gives 0 full hearts and no half.
    const auto full = static_cast<size_t>(std::max(Mathf::FloorToInt(health), 0));
    const bool hasHalf = health > static_cast<float>(full);
    for (size_t i = 0; i < extantHearts.size(); ++i) {
        qvSprite* heart = extantHearts[i];
        if (!heart) continue;
        bool isHalf = i == full && hasHalf;
        bool wasFull = heart->SpriteName() == m_currentFullHeartName,
             wasHalf = heart->SpriteName() == m_currentHalfHeartName;
        // From 3 to 2.5 heart 2 was full and becomes half; from 2.5 to 2 it was half and becomes
        // empty. Both play a loss, while a half that stays half plays none.
        if (i >= full && (wasFull || (wasHalf && !isHalf)))
            PlayLoss(heart, damagedHeartAnimationPrefab, damagedPrefabOffset, false);
        heart->SetSpriteName(i < full ? m_currentFullHeartName
                             : isHalf ? m_currentHalfHeartName
                                      : m_currentEmptyHeartName);
    }
}

// The crest is the last piece, a little lower than the others.
void GameUIHeartController::ShowArmor(bool hasCrest) {
    for (size_t i = 0; i < extantArmors.size(); ++i) {
        if (hasCrest && i + 1 == extantArmors.size())
            ShowArmorPiece(extantArmors[i], crestSpritePrefab->SpriteName(), crestSpritePrefab->GetColor(), true);
        else
            ShowArmorPiece(extantArmors[i], m_currentArmorName, armorSpritePrefab->GetColor(), false);
    }
}

void GameUIHeartController::ShowArmorPiece(qvSprite* piece, const std::string& picture, Color32 color, bool isCrest) {
    // Leaving early matters beyond speed: the panel's size changes by a pixel below, and without
    // this it would change again with each update.
    if (!piece || piece->SpriteName() == picture) return;
    piece->SetSpriteName(picture);
    piece->SetColor(color);
    float pixel = HudRow::Pixel();
    if (qvPanel* way = GameUIRoot::Instance()->GetMotionGroupParent(piece))
        way->SetSize(way->size + Vector2(1, 1) * (isCrest ? pixel : -pixel));
    Vector3 place = piece->RelativePosition();
    piece->SetRelativePosition({place.x, isCrest ? pixel : 0, place.z});
    if (!isCrest) HudRow::Shift({piece}, 0);
}
