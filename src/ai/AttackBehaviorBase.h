#pragma once
#include "ai/BehaviorBase.h"

class AttackBehaviorBase;

// The steps of attacks that the other peer of a session repeats, by the names of the class and its method.
class SharedSteps {
public:
    using Run = void (*)(AttackBehaviorBase* behavior);

    // From the text that a compiler writes for a pointer to the method. Gives the method's name.
    static const char* Add(std::string_view signature, Run run);
    // One of the class or its bases; null for an unknown one.
    static Run Find(const ClassInfo& behaviorClass, const std::string& name);
};

template <auto Step>
struct SharedStep {
    static void Run(AttackBehaviorBase* behavior) { (static_cast<OwnerOf<Step>*>(behavior)->*Step)(); }
    static const char* Signature() { return __PRETTY_FUNCTION__; }
    // Known before the program begins, also where nobody ever takes the step.
    static inline const char* const name = SharedSteps::Add(Signature(), &Run);
};

// A behaviour that attacks. In online co-op the host alone decides; the other peer repeats the steps of an attack,
// which it finds by the attack's class, its nickname in a group, and a text that tells like attacks apart.
class AttackBehaviorBase : public BehaviorBase {
public:
    std::string groupNickname;
    virtual std::string AdditionalContrastParameter() const { return {}; }
    // One that it begins by itself, and that stands in no list of the creature; null for none.
    virtual AttackBehaviorBase* Inner() const { return nullptr; }

    // The host may be quicker than the first frame of the creature's copy.
    bool HasBegun() const { return static_cast<bool>(m_aiActor); }
    virtual bool IsReady() = 0;
    // The distance to which the creature should close in to use this attack now, and the largest at which it can.
    // Negative for none.
    virtual float GetMinReadyRange() = 0;
    virtual float GetMaxRange() = 0;

    // What the host has begun ends here when he has gone.
    void Upkeep() override;
    // Tells the other peer. Those who don't call it end there without a word.
    void EndContinuousUpdate() override;
    // Takes a step that the host has told.
    void Repeat(SharedSteps::Run step);

protected:
    // On the other peer attacks do nothing but the host's steps.
    static bool RepeatsHost();

    // The methods that the other peer repeats begin with this, and name themselves.
    template <auto Step>
    void TellPeer() const {
        TellPeer(SharedStep<Step>::name);
    }

private:
    void TellPeer(const char* step) const;

    bool m_isHosts = false;  // he may be in the middle of it
};
