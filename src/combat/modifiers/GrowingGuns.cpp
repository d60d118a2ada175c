// Guns that get better with what their holder kills, in their own ways.
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInterfaces.h"
#include "engine/core/Dictionary.h"
#include "engine/core/Value.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "run/PickupObjectDatabase.h"

namespace {
// --- By the number of kinds ---

class EvolverGunController : public Component, public IGunInheritable {
public:
    // Guns, by their ids.
    int Form01ID = 0, Form02ID = 0, Form03ID = 0, Form04ID = 0, Form05ID = 0, Form06ID = 0;
    int TypesPerForm = 5;

    // The component works on the gun it sits beside. EachFrame and the kill handler use m_gun
    // without a null check, so there has to be a Gun on the same object.
    void WhenCreated() override { m_gun = GetComponent<Gun>(); }
    void EachFrame() override;
    void WhenDestroyed() override { SetOwner(nullptr); }

    // A gun that takes over from another keeps its progress. The forms come along with the kinds,
    // so the first kill on the new gun doesn't count as reaching an old form again and doesn't
    // refill the ammo.
    void InheritData(Gun* sourceGun) override {
        const auto* source = sourceGun->GetComponent<EvolverGunController>();
        if (!source) return;
        m_savedEnemiesKilled = source->m_savedEnemiesKilled;
        m_enemiesKilled = source->m_enemiesKilled;
        m_currentForm = source->m_currentForm;
        m_bestForm = source->m_bestForm;
    }
    // Older runs know only how many kinds there were.
    void MidGameSerialize(std::vector<Value>& data, int) override {
        // The number comes first and the guids follow, so [3, a, b] stands for five kinds. It is
        // all one entry in data, because MidGameDeserialize moves dataIndex on by exactly one.
        Value kinds = Value::NewList(m_enemiesKilled.Count() + 1);
        kinds.Add(m_savedEnemiesKilled);
        for (const std::string& kind : m_enemiesKilled) kinds.Add(kind);
        data.push_back(std::move(kinds));
    }
    void MidGameDeserialize(const std::vector<Value>& data, int& dataIndex) override {
        const Value& kinds = data[dataIndex++];
        // A plain number instead of a list is a count without guids. It is kept apart from the
        // set, and the next save carries it on as the first item.
        m_savedEnemiesKilled = static_cast<int>((kinds.IsList() ? kinds.Items().at(0) : kinds).AsInt());
        for (size_t i = 1; i < kinds.Items().size(); ++i) m_enemiesKilled.Add(kinds.Items()[i].AsText());
        // The form isn't set here. EachFrame does that once the gun has a player and is the one in
        // his hands.
        m_wasDeserialized = true;
    }

private:
    int KindsKilled() const { return m_savedEnemiesKilled + m_enemiesKilled.Count(); }
    void SetOwner(PlayerController* player);
    void KilledEnemyContext(PlayerController* sourcePlayer, HealthHaver* killedEnemy);
    bool UpdateTier(const PlayerController& sourcePlayer);
    void TransformToForm(int targetForm) const;

    Ref<Gun> m_gun;
    Ref<PlayerController> m_player;
    int m_currentForm = 0;
    int m_bestForm = 0;                    // reached by a kill
    HashSet<std::string> m_enemiesKilled;  // the kinds, by their guids
    // Kinds known only as a number, so a guid can't be checked against them.
    int m_savedEnemiesKilled = 0;          // before the run was resumed
    bool m_synergyActive = false;
    bool m_wasDeserialized = false;
};
CLASS(EvolverGunController, Component, Form01ID, Form02ID, Form03ID, Form04ID, Form05ID, Form06ID, TypesPerForm);

// Moves the kill handler from the old player to the new one. The early return lets EachFrame call
// this every frame without adding the handler twice, and WhenDestroyed passes null so that no
// player keeps a handler of a component that is gone.
void EvolverGunController::SetOwner(PlayerController* player) {
    if (m_player == player) return;
    if (m_player) m_player->OnKilledEnemyContext.Remove<&EvolverGunController::KilledEnemyContext>(this);
    m_player = player;
    if (m_player) m_player->OnKilledEnemyContext.Add<&EvolverGunController::KilledEnemyContext>(this);
}

void EvolverGunController::EachFrame() {
    SetOwner(As<PlayerController>(m_gun->CurrentOwner()));
    if (!m_player) return;
    bool isHeadStart = m_player->HasActiveBonusSynergy(CustomSynergyType::POWERHOUSE_OF_THE_CELL);
    bool isLoaded = m_wasDeserialized && m_player->CurrentGun() == m_gun;
    if (isLoaded) m_wasDeserialized = false;
    // The form is worked out again only when the synergy comes or goes, or once after loading. The
    // exchange stores the new state and compares the old one in the same step. Other changes of
    // form come from kills.
    if (std::exchange(m_synergyActive, isHeadStart) == isHeadStart && !isLoaded) return;
    // Read before UpdateTier, which may transform the gun, so that a loaded gun ends up with the
    // ammo it was saved with.
    const int ammo = m_gun->ammo;
    UpdateTier(*m_player);
    if (isLoaded) m_gun->ammo = ammo;  // it had this form before
}

// Counts kinds and not kills: a guid that is already in the set adds nothing. It doesn't ask which
// gun is in hand, unlike GunTierController.
void EvolverGunController::KilledEnemyContext(PlayerController* sourcePlayer, HealthHaver* killedEnemy) {
    const AIActor* enemy = killedEnemy ? killedEnemy->aiActor() : nullptr;
    if (!enemy) return;
    m_enemiesKilled.Add(enemy->EnemyGuid);
    // A refill needs a new form that is also higher than any reached by a kill before. If the
    // synergy's loss takes the gun from form 2 back to 1, killing its way up to 2 again gives no
    // ammo when m_bestForm is already 2.
    if (!UpdateTier(*sourcePlayer) || m_currentForm <= m_bestForm) return;
    m_bestForm = m_currentForm;
    m_gun->GainAmmo(m_gun->AdjustedMaxAmmo());
}

// Whether it has another form now.
bool EvolverGunController::UpdateTier(const PlayerController& sourcePlayer) {
    constexpr int kTopForm = 5;
    // At least 1, since it is a divisor. The lower bound matters below as well: TypesPerForm of 2
    // less 2 would be 0.
    int kindsPerForm = std::max(1, TypesPerForm);
    if (sourcePlayer.HasActiveBonusSynergy(CustomSynergyType::NATURAL_SELECTION))
        kindsPerForm = std::max(1, TypesPerForm - 2);
    int kinds = KindsKilled();
    // Adding one form's worth of kinds puts the gun exactly one form ahead, up to the top one.
    if (sourcePlayer.HasActiveBonusSynergy(CustomSynergyType::POWERHOUSE_OF_THE_CELL)) kinds += kindsPerForm;
    // With 5 kinds per form, 12 kinds give 12 / 5 = 2, which is Form03ID. At 3 per form they give
    // 4, which is Form05ID. The cap is the last index of the array in TransformToForm and has to
    // change with it.
    int form = std::min(kinds / kindsPerForm, kTopForm);
    if (std::exchange(m_currentForm, form) == form) return false;
    TransformToForm(form);
    return true;
}

void EvolverGunController::TransformToForm(int targetForm) const {
    const std::array forms = {Form01ID, Form02ID, Form03ID, Form04ID, Form05ID, Form06ID};
    // An id that doesn't lead to a gun leaves the present one as it is.
    if (auto* form = As<Gun>(PickupObjectDatabase::GetById(forms[targetForm]))) m_gun->TransformToTargetGun(form);
}

// --- By its own kills, until the holder is hurt ---

class GunTierController : public Component, public IGunInheritable {
public:
    // Counted from zero and not from the last tier. With {10, 25} the 11th kill leads to tier 1
    // and the 26th to tier 2.
    std::vector<int> TierThresholds;  // of kills; more than that many lead to the next tier
    int TiersToDropOnDamage = 100;
    int MaxTier = 3;                       // how many there are
    std::vector<Ref<GameObject>> TierVFX;  // on the holder, by the tier that is entered

    void WhenCreated() override {
        m_gun = GetComponent<Gun>();
        m_gun->OnInitializedWithOwner.Add<&GunTierController::OnGunInitialized>(this);
        m_gun->OnDropped.Add<&GunTierController::OnGunDroppedOrDestroyed>(this);
        // The gun may have its owner already, in which case the event can't be relied on to come.
        if (m_gun->CurrentOwner()) OnGunInitialized(m_gun->CurrentOwner());
    }
    void WhenDestroyed() override { OnGunDroppedOrDestroyed(); }

    void InheritData(Gun* sourceGun) override {
        if (const auto* source = sourceGun->GetComponent<GunTierController>()) m_kills = source->m_kills;
    }
    void MidGameSerialize(std::vector<Value>& data, int) override { data.emplace_back(m_kills); }
    // Only kills are saved, so the tiers are climbed again one by one: with {10, 25}, 26 kills go
    // from tier 0 to 1 to 2. The check against MaxTier ends the loop when there are more
    // thresholds than tiers, because RaiseTier stops at the top and the condition on kills would
    // stay true.
    void MidGameDeserialize(const std::vector<Value>& data, int& dataIndex) override {
        m_kills = static_cast<int>(data[dataIndex++].AsInt());
        m_gun = GetComponent<Gun>();
        while (m_kills > KillsToNextTier() && m_gun->CurrentStrengthTier() < MaxTier - 1) RaiseTier();
    }

private:
    int KillsToNextTier() const {
        int tier = m_gun->CurrentStrengthTier();
        // Past the last threshold the largest int stands in, which the kills can't exceed, so the
        // tier stays.
        return tier >= 0 && tier < std::ssize(TierThresholds) ? TierThresholds[tier] : std::numeric_limits<int>::max();
    }
    // Tiers run from 0 to MaxTier - 1. The inner max keeps the upper bound from falling below the
    // lower, which std::clamp doesn't allow.
    int Clamped(int tier) const { return std::clamp(tier, 0, std::max(MaxTier - 1, 0)); }
    void RaiseTier() { m_gun->SetCurrentStrengthTier(Clamped(m_gun->CurrentStrengthTier() + 1)); }

    void OnGunInitialized(GameActor* actor) {
        // Lets go of the former holder first, so a second call for the same one doesn't subscribe
        // twice.
        OnGunDroppedOrDestroyed();
        m_playerOwner = As<PlayerController>(actor);
        if (!m_playerOwner) return;
        m_playerOwner->OnKilledEnemy.Add<&GunTierController::OnEnemyKilled>(this);
        m_playerOwner->healthHaver()->OnDamaged.Add<&GunTierController::OnPlayerDamaged>(this);
    }
    void OnGunDroppedOrDestroyed() {
        if (!m_playerOwner) return;
        m_playerOwner->OnKilledEnemy.Remove<&GunTierController::OnEnemyKilled>(this);
        m_playerOwner->healthHaver()->OnDamaged.Remove<&GunTierController::OnPlayerDamaged>(this);
        m_playerOwner = nullptr;
    }

    void OnEnemyKilled(PlayerController* player) {
        // Kills count only while this gun is in hand. The order matters, as the count goes up only
        // after that check has passed.
        if (player->CurrentGun() != m_gun || ++m_kills <= KillsToNextTier()) return;
        RaiseTier();
        PlayTierVFX(player);
    }
    // The count begins again where this tier did.
    void OnPlayerDamaged(float, float, CoreDamageTypes, DamageCategory, Vector2) {
        // With the default of 100 any hit leads back to tier 0. Dropping 1 from tier 2 with {10,
        // 25} gives tier 1 and 10 kills. The count is reset even when the tier stays the same, so
        // progress within tier 0 is lost too.
        int tier = Clamped(m_gun->CurrentStrengthTier() - TiersToDropOnDamage);
        if (tier != m_gun->CurrentStrengthTier()) {
            m_gun->SetCurrentStrengthTier(tier);
            PlayTierVFX(m_playerOwner);
        }
        m_kills = tier > 0 && tier <= std::ssize(TierThresholds) ? TierThresholds[tier - 1] : 0;
    }
    void PlayTierVFX(PlayerController* player) const {
        // Read after the change, so it is the tier just entered. One without an effect of its own
        // plays nothing.
        int tier = m_gun->CurrentStrengthTier();
        if (tier < std::ssize(TierVFX) && TierVFX[tier])
            player->PlayEffectOnActor(TierVFX[tier], {0, 1, 0}, true, true);
    }

    Ref<Gun> m_gun;
    Ref<PlayerController> m_playerOwner;
    int m_kills = 0;
};
CLASS(GunTierController, Component, TierThresholds, TiersToDropOnDamage, MaxTier, TierVFX);
}  // namespace
