/*
 * Declares a gun component that holds settings for what damage does to the gun, keeps one broken
 * flag, and has hooks for inheriting data and for saving in the middle of a game.
 */
#pragma once
#include "combat/IGunInheritable.h"
#include "engine/Core.h"

// The fixed int base gives the enum a known size, so it can be a field type here without its list
// of values.
enum class CustomSynergyType : int;

// Breaks the gun when its holder is hurt.
class OnGunDamagedModifier : public Component, public IGunInheritable {
public:
    std::string BrokenAnimation;
    bool DepleteAmmoOnDamage = false;
    bool NondepletedGunGrantsFlight = false;
    bool DisableHandsOnDepletion = false;
    bool PreventDepleteWithSynergy = false;
    // Empty braces give the value 0, whatever name the enum has for it.
    CustomSynergyType PreventDepleteSynergy{};

    bool Broken() const { return m_gunBroken; }
    void SetBroken(bool value) { m_gunBroken = value; }

    void InheritData(Gun* sourceGun) override;
    void MidGameSerialize(std::vector<Value>& data, int dataIndex) override;
    // The index is a reference here but a plain value when saving, so a change made to it while
    // loading reaches the caller.
    void MidGameDeserialize(const std::vector<Value>& data, int& dataIndex) override;

private:
    bool m_gunBroken = false;
};
