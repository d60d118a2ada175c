/*
 * Lets a gun grow friendlier as its holder clears rooms, and turns that into better shots and
 * spoken lines. SetOwner ties the gun to the room events of one player at a time. A cleared room
 * may raise the friendship and start a delayed talk, and the mood worked out from the friendship
 * decides both the line and the bonus of each projectile. The friendship and the lines already
 * spoken pass to copies of the gun and into saved games.
 */
#include "combat/modifiers/TalkingGunModifier.h"

#include "combat/guns/Gun.h"
#include "combat/modifiers/BounceProjModifier.h"
#include "combat/modifiers/HomingModifier.h"
#include "combat/modifiers/PierceProjModifier.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/core/Value.h"
#include "engine/math/Random.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "text/StringTableManager.h"
#include "text/TextBoxManager.h"

CLASS(TalkingGunModifier, OrvikBehaviour, talkPoint, roomsToRankUp, ChanceToGainFriendship);

void TalkingGunModifier::WhenStarted() {
    m_gun = GetComponent<Gun>();
    m_gun->AddAdditionalFlipTransform(talkPoint);
    m_gun->PostProcessProjectile.Add<&TalkingGunModifier::PostprocessFriendship>(this);
    m_gun->OnInitializedWithOwner.Add<&TalkingGunModifier::OnGunReinitialized>(this);
    m_gun->OnDropped.Add<&TalkingGunModifier::HandleDropped>(this);
    // A gun that is held already won't announce its owner again.
    if (m_gun->CurrentOwner()) OnGunReinitialized(m_gun->CurrentOwner());
}

void TalkingGunModifier::WhenDestroyed() {
    // Takes the handler off the player, who outlives the gun.
    SetOwner(nullptr);
    OrvikBehaviour::WhenDestroyed();
}

// --- Its holder ---

void TalkingGunModifier::OnGunReinitialized(GameActor* newOwner) { SetOwner(As<PlayerController>(newOwner)); }
void TalkingGunModifier::HandleDropped() { SetOwner(nullptr); }

// The one place where the handler is added or removed, so it sits on the present holder alone and
// just once. Null, also for an owner who isn't a player, ends the listening.
void TalkingGunModifier::SetOwner(PlayerController* owner) {
    if (m_owner) m_owner->OnRoomClearEvent.Remove<&TalkingGunModifier::HandleRoomCleared>(this);
    m_owner = owner;
    if (m_owner) m_owner->OnRoomClearEvent.Add<&TalkingGunModifier::HandleRoomCleared>(this);
}

// With roomsToRankUp at 10, a friendship of 0 to 9 is enmity, 10 to 19 begrudging, and 20 or more
// friends.
TalkingGunModifier::Mood TalkingGunModifier::CurrentMood() const {
    if (m_friendship < roomsToRankUp) return Mood::Enmity;
    return m_friendship < 2 * roomsToRankUp ? Mood::Begrudging : Mood::Friends;
}

// Bounces and piercing are improved only on projectiles that have them already, while homing is
// added to any shot of a friend. The bonuses don't build up from rank to rank: a friend gives 6
// damage instead of 3, but not the extra bounces and penetration.
void TalkingGunModifier::PostprocessFriendship(Projectile* projectile) {
    const Mood mood = CurrentMood();
    if (mood == Mood::Enmity) return;
    projectile->baseData.damage += mood == Mood::Friends ? 6 : 3;
    projectile->baseData.speed += 6;
    auto* bouncing = projectile->GetComponent<BounceProjModifier>();
    auto* piercing = projectile->GetComponent<PierceProjModifier>();
    if (mood == Mood::Begrudging) {
        if (bouncing) bouncing->numberOfBounces += 2;
        if (piercing) piercing->penetration += 3;
        return;
    }
    if (piercing) piercing->BeastModeLevel = PierceProjModifier::BeastModeStatus::BEAST_MODE_LEVEL_ONE;
    auto* homing = projectile->gameObject()->AddComponent<HomingModifier>();
    homing->HomingRadius = 8;
    homing->AngularVelocity = 360;
}

// --- Talk ---

void TalkingGunModifier::HandleRoomCleared(PlayerController* player) {
    // A gun that is put away or has no holder makes no friends, even though the event still
    // reaches it.
    if (!gameObject()->IsActive() || !m_gun->CurrentOwner() || Random::Value() >= ChanceToGainFriendship) return;
    // The routine runs on the player, so it goes on if the gun is switched off. The friendship
    // rises at once and the talk comes a second later, so the room that lifts it from 9 to 10 is
    // already answered in the new mood.
    player->StartRoutine(HandleDelayedTalk(this, player));
    ++m_friendship;
}

// Static and with references of its own, because gun and player may both be gone after the wait. A
// new fight or a gun put away in the meantime drops the line.
FreeRoutine TalkingGunModifier::HandleDelayedTalk(Ref<TalkingGunModifier> gun, Ref<PlayerController> player) {
    co_await Seconds(1);
    if (gun && player && !player->IsInCombat() && gun->gameObject()->IsActive()) gun->Talk();
}

// The keys stand in the order of Mood, whose value is the index. Each mood counts its own lines,
// so its sequence goes on where it stopped.
void TalkingGunModifier::Talk() {
    constexpr std::array kLines = {"#MASKGUN_ROOMCLEAR_ENMITY", "#MASKGUN_ROOMCLEAR_BEGRUDGING",
                                   "#MASKGUN_ROOMCLEAR_FRIENDS"};
    constexpr float kDuration = 4;
    const auto mood = static_cast<size_t>(CurrentMood());
    int line = m_linesSpoken[mood]++;
    TextBoxManager::ShowTextBox(talkPoint->Position(), talkPoint, kDuration,
                                StringTableManager::GetStringSequential(kLines[mood], line, true), {}, false);
}

void TalkingGunModifier::EachFrame() {
    constexpr float kTimeToEnd = 0.25f;
    // Mirrors the talk point when the sprite is flipped, so that the text keeps to the same side
    // of the gun on screen.
    if (m_gun && m_gun->GetSprite())
        talkPoint->SetLocalPosition({0.875f, m_gun->GetSprite()->FlipY() ? -1.3125f : 1.3125f, 0});
    const RoomHandler* room = m_owner ? m_owner->CurrentRoom() : nullptr;
    // A box counts as interrupting only while it hangs on the talk point in a sealed room with
    // enemies. That must last over a quarter of a second without a break, as any other frame sets
    // the timer back to 0.
    bool isInterrupted = talkPoint->ChildCount() > 0 && room && room->IsSealed() &&
                         room->HasActiveEnemies(RoomHandler::ActiveEnemyType::All);
    m_destroyTimer = isInterrupted ? m_destroyTimer + OrvikTime::DeltaTime() : 0;
    if (m_destroyTimer > kTimeToEnd) ClearTextBoxForReal();
    // Undoes the turning of the gun each frame, which keeps the text upright.
    talkPoint->SetRotation({});
}

void TalkingGunModifier::ClearTextBoxForReal() {
    if (!talkPoint) return;
    TextBoxManager::ClearTextBox(talkPoint);
    // Goes backwards, so that a child which leaves the list doesn't shift those still to come.
    for (int i = talkPoint->ChildCount() - 1; i >= 0; --i) talkPoint->Child(i)->gameObject()->Destroy();
}

// --- Its memory ---

void TalkingGunModifier::InheritData(::Gun* sourceGun) {
    const auto* source = sourceGun->GetComponent<TalkingGunModifier>();
    if (!source) return;
    m_friendship = source->m_friendship;
    m_linesSpoken = source->m_linesSpoken;
}

void TalkingGunModifier::MidGameSerialize(std::vector<Value>& data, int) {
    data.emplace_back(m_friendship);
    for (int count : m_linesSpoken) data.emplace_back(count);
}

// Reads four values in the order in which MidGameSerialize wrote them, the friendship and then one
// count for each mood. It moves dataIndex past them, so that the next reader starts at its own
// data. A change to one of the two methods needs the same change in the other.
void TalkingGunModifier::MidGameDeserialize(const std::vector<Value>& data, int& dataIndex) {
    m_friendship = data[dataIndex++].AsInt();
    for (int& count : m_linesSpoken) count = data[dataIndex++].AsInt();
}
