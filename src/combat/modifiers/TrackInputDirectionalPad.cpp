/*
 * Watches the buttons and the stick of the local player who holds the gun and turns certain runs
 * of three inputs into tricks. Each frame appends at most one new key to a timed list, looks for
 * finished sequences in it, and then drops what is too old. A sequence that is found leaves the
 * list and goes to DoTrick, which tells the other peers and then either swaps the projectiles of
 * the next shot or triggers the grapple.
 */
#include "combat/guns/Gun.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikBehaviour.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "items/active/GrappleModule.h"
#include "net/PlayerEvent.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

namespace {
enum class TrackInputSequenceKey { UP, RIGHT, DOWN, LEFT, A, B };  // A shoots, B rolls

struct TrackedKeyInput {
    TrackInputSequenceKey sourceKey{};
    double sourceTime = 0;  // in seconds of real time
};

// Knows two sequences of its holder's inputs: down, right, shoot makes the next shot a special one; left, left, shoot
// throws a hook.
class TrackInputDirectionalPad : public OrvikBehaviour {
public:
    // In seconds. The first key of a sequence must still be in the list when the last one comes.
    float InputLifetime = 2;
    Ref<Projectile> HadoukenProjectile;
    Ref<GrappleModule> grappleModule;

    void WhenCreated() override {
        m_gun = GetComponent<Gun>();
        if (grappleModule) grappleModule->sourceGameObject = gameObject();
    }
    void EachFrame() override {
        auto* player = As<PlayerController>(m_gun->CurrentOwner());
        // A partner's inputs are not read here; his tricks arrive through s_trick. A gun that is
        // not the current one reads nothing either.
        if (!player || player->IsRemotePlayer() || player->CurrentGun() != m_gun) return;
        AddNewInputs(*player);
        CheckSequences(player);
        DropOldInputs();
    }

    // Also for a partner, whose own peer knows what he presses.
    void DoTrick(PlayerController* player, bool isHook);

private:
    using Key = TrackInputSequenceKey;

    void AddNewInputs(const PlayerController& player);
    std::optional<Key> ReadKey(const TombrelActions& actions);
    void CheckSequences(PlayerController* player);
    bool TakeSequence(size_t place, std::array<Key, 3> sequence);
    void DropOldInputs();
    Projectile* HadoukenPrefireProjectileModifier(Gun* sourceGun, Projectile* sourceProjectile,
                                                  ProjectileModule* sourceModule);

    Ref<Gun> m_gun;
    std::vector<TrackedKeyInput> m_trackedInput;  // the oldest first
    std::optional<Key> m_lastInput;
    bool m_hasNulledInput = false;  // the stick was let go since then
    int m_hadoukenCounter = 0;
};
CLASS(TrackInputDirectionalPad, OrvikBehaviour, InputLifetime, HadoukenProjectile, grappleModule);

// Gives one key a frame at most, and buttons go before the stick. While a button is being pressed
// the stick is not looked at, so its release goes unnoticed in that frame.
std::optional<TrackInputSequenceKey> TrackInputDirectionalPad::ReadKey(const TombrelActions& actions) {
    constexpr float kDeadZone = 0.1f;
    if (actions.BrindlecrestAction.WasPressed()) return Key::B;
    if (actions.ShootAction.WasPressed()) return Key::A;
    Vector2 stick = actions.Move.Value();
    if (std::abs(stick.x) < kDeadZone && std::abs(stick.y) < kDeadZone) {
        m_hasNulledInput = true;
        return {};
    }
    // The stronger axis wins: (0.6, 0.5) is RIGHT and (0.5, -0.6) is DOWN. A tie goes to the
    // vertical one.
    if (std::abs(stick.x) > std::abs(stick.y)) return stick.x > 0 ? Key::RIGHT : Key::LEFT;
    return stick.y > 0 ? Key::UP : Key::DOWN;
}

void TrackInputDirectionalPad::AddNewInputs(const PlayerController& player) {
    // Once the list has run empty, a direction that is still held counts as new.
    if (m_trackedInput.empty()) m_lastInput.reset();
    const OrvikInput* input = OrvikInput::GetInstanceForPlayer(player.PlayerIDX);
    const TombrelActions* actions = input ? input->ActiveActions() : nullptr;
    std::optional<Key> key = actions ? ReadKey(*actions) : std::nullopt;
    // A held direction would otherwise be added each frame. The same key counts again after the
    // stick has rested or another key has come between, so left, left needs a release in the
    // middle.
    if (!key || (!m_hasNulledInput && key == m_lastInput)) return;
    m_trackedInput.push_back({*key, Time::SecondsSinceStart()});
    m_lastInput = key;
    m_hasNulledInput = false;
}

// Matches three neighbouring inputs from the given place on; a stray key between them breaks the
// sequence. What matched is erased, so it can't set off a second trick.
bool TrackInputDirectionalPad::TakeSequence(size_t place, std::array<Key, 3> sequence) {
    if (place + sequence.size() > m_trackedInput.size()) return false;
    auto begin = m_trackedInput.begin() + static_cast<ptrdiff_t>(place), end = begin + 3;
    if (!std::equal(begin, end, sequence.begin(),
                    [](const TrackedKeyInput& input, Key key) { return input.sourceKey == key; }))
        return false;
    m_trackedInput.erase(begin, end);
    return true;
}

// Finds the component on the gun the player holds at that moment. With no gun, or one without this
// component, nothing happens.
const PlayerEvent<bool> s_trick("PlayerStateNbe.DoesGunTrick", [](PlayerController* player, bool isHook) {
    Gun* gun = player->CurrentGun();
    if (auto* tricks = gun ? gun->GetComponent<TrackInputDirectionalPad>() : nullptr) tricks->DoTrick(player, isHook);
});

void TrackInputDirectionalPad::DoTrick(PlayerController* player, bool isHook) {
    s_trick.Tell(player, isHook);
    if (!isHook) {
        // Starts the count afresh, since the modifier removes itself by this number.
        m_hadoukenCounter = 0;
        m_gun->OnPreFireProjectileModifier.Add<&TrackInputDirectionalPad::HadoukenPrefireProjectileModifier>(this);
    } else if (grappleModule) {
        // A hook that is still out is ended before the new one is thrown.
        grappleModule->ForceEndGrappleImmediate();
        grappleModule->Trigger(player);
    }
}

void TrackInputDirectionalPad::CheckSequences(PlayerController* player) {
    // Tricks are off in this state, though inputs are still recorded and still grow old.
    if (GameManager::Instance()->CurrentLevelOverrideState() == GameManager::LevelOverrideState::END_TIMES) return;
    // The place stays the same after a match, because erasing moves the later inputs down to it.
    // With up, down, right, shoot the match is at 1, and the one input left is too few to go on.
    for (size_t i = 0; i + 2 < m_trackedInput.size();) {
        if (TakeSequence(i, {Key::LEFT, Key::LEFT, Key::A}))
            DoTrick(player, true);
        else if (TakeSequence(i, {Key::DOWN, Key::RIGHT, Key::A}))
            DoTrick(player, false);
        else
            ++i;
    }
}

// One for each module of the volley.
Projectile* TrackInputDirectionalPad::HadoukenPrefireProjectileModifier(Gun* sourceGun, Projectile*,
                                                                        ProjectileModule*) {
    const ProjectileVolleyData* volley = sourceGun->Volley();
    // Stays for one whole shot. With three projectiles in the volley the first two calls leave it
    // in place and the third removes it, yet all three return the special projectile. Without a
    // volley one call is enough.
    if (++m_hadoukenCounter >= (volley ? std::ssize(volley->projectiles) : 1))
        sourceGun->OnPreFireProjectileModifier.Remove<&TrackInputDirectionalPad::HadoukenPrefireProjectileModifier>(
            this);
    return HadoukenProjectile;
}

void TrackInputDirectionalPad::DropOldInputs() {
    double oldest = Time::SecondsSinceStart() - InputLifetime;
    // This comes after the check, so inputs that ran out in this very frame have still had their
    // chance.
    std::erase_if(m_trackedInput, [oldest](const TrackedKeyInput& input) { return input.sourceTime < oldest; });
}
}  // namespace
