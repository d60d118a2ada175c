#pragma once
#include "core/OrvikBehaviour.h"

class PlayerController;
enum class CoreDamageTypes : int;
enum class DamageCategory : int;

// What a boss says: lines with their texts at the beginning and the end of the fight, barks in between. The texts are
// keys of the string table, one for each event; an empty one leaves its line without a text.
class VoiceOverer : public OrvikBehaviour {
public:
    std::vector<std::string> IntroEvents;
    std::vector<std::string> IntroKeys;
    std::vector<std::string> DefeatedPlayerEvents;
    std::vector<std::string> DefeatedPlayerKeys;
    std::vector<std::string> KilledByPlayerEvents;
    std::vector<std::string> KilledByPlayerKeys;
    std::vector<std::string> DamageBarkEvents;
    std::vector<std::string> AttackBarkEvents;

    Routine HandleIntroVO();
    Routine HandlePlayerWonVO(float maxDuration);
    Routine HandlePlayerLostVO();

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    static constexpr float kLongAgo = 100;

    // One of the events and its text.
    Routine Speak(std::vector<std::string> events, std::vector<std::string> keys, float maxDuration);
    Routine HandleTalk(std::string stringKey, float maxDuration);
    Routine TalkRaw(std::string plaintext, float maxDuration);
    void SuppressSkipping(bool value) const;

    void HandleDamaged(float resultValue, float maxValue, CoreDamageTypes damageTypes, DamageCategory damageCategory,
                       Vector2 damageDirection);
    void HandleAttackBark();
    void HandlePlayerGameOver(PlayerController* player);
    void DisconnectCallback();

    // Seconds since the last bark of each kind, and which it was.
    float m_sinceAnyBark = kLongAgo;
    float m_sinceBark = kLongAgo;
    int m_lastBark = -1;
    float m_sinceAttackBark = kLongAgo;
    int m_lastAttackBark = -1;
    bool m_lastFrameHadContinueAttack = false;
};
