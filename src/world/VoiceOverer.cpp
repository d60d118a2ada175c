/*
 * Plays a boss's spoken lines and barks. A spoken line goes through Speak, which picks an event at
 * random, posts its sound and hands the matching text key to HandleTalk and from there to TalkRaw.
 * Barks come from damage events and from a watch kept each frame on the attack behaviour, and
 * share one timer so that they don't crowd each other. Listening for player deaths starts in
 * WhenStarted and ends at the first death or when the object is destroyed.
 */
#include "world/VoiceOverer.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/common/GenericIntroDoer.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "input/OrvikInput.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "text/StringTableManager.h"
#include "text/TextBoxManager.h"

CLASS(VoiceOverer, OrvikBehaviour, IntroEvents, IntroKeys, DefeatedPlayerEvents, DefeatedPlayerKeys,
      KilledByPlayerEvents, KilledByPlayerKeys, DamageBarkEvents, AttackBarkEvents);

// Seconds that must have passed since the last bark of the same kind, and since one of either
// kind. After a damage bark at second 0, an attack bark whose own pause is over can come after
// second 3, the next damage bark after second 10.
static constexpr float kBarkPause = 10, kAnyBarkPause = 3;

void VoiceOverer::WhenStarted() {
    healthHaver()->OnDamaged.Add<&VoiceOverer::HandleDamaged>(this);
    for (PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player) player->OnRealPlayerDeath.Add<&VoiceOverer::HandlePlayerGameOver>(this);
}

void VoiceOverer::WhenDestroyed() {
    DisconnectCallback();
    OrvikBehaviour::WhenDestroyed();
}

void VoiceOverer::DisconnectCallback() {
    // Destruction can come when no GameManager is left, and then there are no players to
    // disconnect from.
    if (!GameManager::HasInstance()) return;
    for (PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player) player->OnRealPlayerDeath.Remove<&VoiceOverer::HandlePlayerGameOver>(this);
}

// --- Barks ---

void VoiceOverer::EachFrame() {
    for (float* since : {&m_sinceBark, &m_sinceAttackBark, &m_sinceAnyBark}) *since += OrvikTime::DeltaTime();
    const bool attacks = behaviorSpeculator() && behaviorSpeculator()->ActiveContinuousAttackBehavior();
    // Barks on the frame in which a continuous attack begins, not on those through which it lasts.
    if (attacks && !m_lastFrameHadContinueAttack) HandleAttackBark();
    m_lastFrameHadContinueAttack = attacks;
}

void VoiceOverer::HandleAttackBark() {
    const int count = static_cast<int>(AttackBarkEvents.size());
    if (count == 0 || m_sinceAttackBark <= kBarkPause || m_sinceAnyBark <= kAnyBarkPause) return;
    m_sinceAttackBark = m_sinceAnyBark = 0;
    // Drawn again until it differs from the last bark. A single entry skips the loop, which could
    // otherwise never end.
    int index = Random::Range(0, count);
    while (count > 1 && index == m_lastAttackBark) index = Random::Range(0, count);
    m_lastAttackBark = index;
    Audio::Post(AttackBarkEvents[index], gameObject());
}

void VoiceOverer::HandleDamaged(float resultValue, float, CoreDamageTypes, DamageCategory, Vector2) {
    constexpr int kNotTwice = 2;
    if (DamageBarkEvents.empty() || resultValue <= 0 || m_sinceBark <= kBarkPause || m_sinceAnyBark <= kAnyBarkPause)
        return;
    int index = Random::Range(0, static_cast<int>(DamageBarkEvents.size()));
    // Only index 2 is kept from coming twice running: a second 2 becomes 0, while 0 and 1 may
    // repeat.
    if (index == kNotTwice && m_lastBark == kNotTwice) index = 0;
    m_lastBark = index;
    Audio::Post(DamageBarkEvents[index], gameObject());
    m_sinceAnyBark = m_sinceBark = 0;
}

// --- Lines ---

void VoiceOverer::HandlePlayerGameOver(PlayerController* player) {
    // The first death ends the listening for all players, even if the check below then keeps the
    // boss silent.
    DisconnectCallback();
    if (aiActor()->HasBeenEngaged() && player->CurrentRoom() == aiActor()->parentRoom)
        StartRoutine(HandlePlayerLostVO());
}

Routine VoiceOverer::HandleIntroVO() {
    constexpr float kCalm = 5;
    aiAnimator()->PlayUntilCancelled("intro_talk");
    co_await Speak(IntroEvents, IntroKeys, -1);
    aiAnimator()->EndAnimationIf("intro_talk");
    // A bark needs more than 10 here, so starting from 5 keeps attack barks away for about five
    // seconds after the intro.
    m_sinceAttackBark = kCalm;
}
Routine VoiceOverer::HandlePlayerLostVO() { return Speak(DefeatedPlayerEvents, DefeatedPlayerKeys, -1); }
Routine VoiceOverer::HandlePlayerWonVO(float maxDuration) {
    return Speak(KilledByPlayerEvents, KilledByPlayerKeys, maxDuration);
}

Routine VoiceOverer::Speak(std::vector<std::string> events, std::vector<std::string> keys, float maxDuration) {
    if (events.empty()) co_return;
    const size_t index = static_cast<size_t>(Random::Range(0, static_cast<int>(events.size())));
    Audio::Post(events[index], gameObject());
    // A key list shorter than the events is allowed: with three events and two keys, index 2 gets
    // an empty key and plays without a text box.
    co_await HandleTalk(index < keys.size() ? keys[index] : "", maxDuration);
}

void VoiceOverer::SuppressSkipping(bool value) const {
    if (auto* intro = GetComponent<GenericIntroDoer>()) intro->SuppressSkipping = value;
}

Routine VoiceOverer::HandleTalk(std::string stringKey, float maxDuration) {
    SuppressSkipping(true);
    // Without a text, a positive limit is waited out by half, so 4 gives two seconds; with -1 the
    // line goes on to the next frame.
    if (!stringKey.empty())
        co_await TalkRaw(StringTableManager::GetString(stringKey), maxDuration);
    else if (maxDuration > 0)
        co_await GameSeconds(maxDuration / 2);
    co_await NextFrame();
    SuppressSkipping(false);
}

// Until somebody says that he has read it, which may be after the box has closed by itself.
Routine VoiceOverer::TalkRaw(std::string plaintext, float maxDuration) {
    constexpr Vector3 kMouth(2.25f, 7.5f, 0);
    constexpr float kReadingTime = 5;
    TextBoxManager::ShowTextBox(transform()->Position() + kMouth, transform(), kReadingTime, plaintext, "", false);
    auto isRead = [] {
        return std::ranges::any_of(std::array{0, 1}, [](int player) {
            const OrvikInput* input = OrvikInput::GetInstanceForPlayer(player);
            return input && input->WasAdvanceDialoguePressed();
        });
    };
    // Zero or a negative limit means no time limit, so the loop then ends only when either player
    // presses the advance button.
    for (float elapsed = 0; !isRead() && (maxDuration <= 0 || elapsed <= maxDuration);
         elapsed += GameManager::INVARIANT_DELTA_TIME)
        co_await NextFrame();
    co_await NextFrame();
    TextBoxManager::ClearTextBox(transform());
}
