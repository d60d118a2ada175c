/*
 * Grows a ring of orbiting blades from the kills of the gun's player. EachFrame hooks and unhooks
 * the damage event as the synergy comes and goes; the handler makes the ring on the first kill
 * with this gun in hand and afterwards only raises its target number. Losing the synergy stops the
 * growth but leaves the ring, which is disconnected when the processor is destroyed.
 */
#include "items/synergies/MultiTemporaryOrbitalSynergyProcessor.h"

#include "combat/guns/Gun.h"
#include "items/allies/MultiTemporaryOrbitalLayer.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"

CLASS(MultiTemporaryOrbitalSynergyProcessor, SynergyProcessor, RequiredSynergy, OrbitalPrefab);

void MultiTemporaryOrbitalSynergyProcessor::EachFrame() {
    bool isDue = m_gun && m_gun->OwnerHasSynergy(RequiredSynergy);
    if (m_attached && !isDue) {
        Detach();
    } else if (!m_attached && isDue) {
        m_attached = true;
        m_lastPlayer = Owner();
        m_lastPlayer->OnAnyEnemyReceivedDamage.Add<&MultiTemporaryOrbitalSynergyProcessor::HandleEnemyDamaged>(this);
    }
}

void MultiTemporaryOrbitalSynergyProcessor::Detach() {
    m_attached = false;
    if (m_lastPlayer)
        m_lastPlayer->OnAnyEnemyReceivedDamage.Remove<&MultiTemporaryOrbitalSynergyProcessor::HandleEnemyDamaged>(this);
    m_lastPlayer = nullptr;
}

void MultiTemporaryOrbitalSynergyProcessor::WhenDestroyed() {
    if (m_layer) m_layer->Disconnect();
    if (m_attached) Detach();
    SynergyProcessor::WhenDestroyed();
}

void MultiTemporaryOrbitalSynergyProcessor::HandleEnemyDamaged(float, bool fatal, HealthHaver*) {
    constexpr int kMaxBlades = 20;
    constexpr float kDamage = 3;
    const PlayerController* player = Owner();
    if (!fatal || !player || player->CurrentGun() != m_gun) return;
    bool isFirst = !m_layer;
    if (isFirst) {
        m_layer = New<MultiTemporaryOrbitalLayer>();
        m_layer->collisionDamage = kDamage;
    }
    // At 20 the next kill gives min(20, 21), so the ring grows no further.
    m_layer->targetNumberOrbitals = std::min(kMaxBlades, m_layer->targetNumberOrbitals + 1);
    if (isFirst) m_layer->Initialize(m_lastPlayer, OrbitalPrefab);
}
