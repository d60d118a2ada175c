#pragma once
#include "combat/guns/GunInterfaces.h"
#include "core/OrvikBehaviour.h"

class Gun;
class PlayerController;

// A gun that talks. Cleared rooms make it friends with its holder, and the better friends they are the more its shots
// do.
class TalkingGunModifier : public OrvikBehaviour, public IGunInheritable {
public:
    Ref<Transform> talkPoint;
    int roomsToRankUp = 10;               // it begrudges from then on, and is a friend after as many again
    float ChanceToGainFriendship = 0.5f;  // with each room

    void InheritData(::Gun* sourceGun) override;
    void MidGameSerialize(std::vector<Value>& data, int dataIndex) override;
    void MidGameDeserialize(const std::vector<Value>& data, int& dataIndex) override;

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDisabled() override { ClearTextBoxForReal(); }
    void WhenDestroyed() override;

private:
    enum class Mood { Enmity, Begrudging, Friends };
    Mood CurrentMood() const;
    void OnGunReinitialized(GameActor* newOwner);
    void HandleDropped();
    void SetOwner(PlayerController* owner);
    void PostprocessFriendship(Projectile* projectile);
    void HandleRoomCleared(PlayerController* player);
    static FreeRoutine HandleDelayedTalk(Ref<TalkingGunModifier> gun, Ref<PlayerController> player);
    void Talk();
    void ClearTextBoxForReal();

    Ref<::Gun> m_gun;
    Ref<PlayerController> m_owner;
    int m_friendship = 0;
    std::array<int, 3> m_linesSpoken{};  // by mood
    float m_destroyTimer = 0;
};
