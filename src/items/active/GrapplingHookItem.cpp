/*
 * Passes the item's events on to the one GrappleModule it makes in WhenCreated. DoEffect throws
 * the hook, and the item counts as active until the module reports the end or the item is dropped
 * or switched.
 */
#include "items/active/GrapplingHookItem.h"

#include "engine/audio/Audio.h"
#include "items/active/GrappleModule.h"

CLASS(GrapplingHookItem, PlayerItem, GrapplePrefab, GrappleSpeed, GrappleRetractSpeed, DamageToEnemies,
      EnemyKnockbackForce);

void GrapplingHookItem::WhenCreated() {
    PlayerItem::WhenCreated();
    m_grappleModule = New<GrappleModule>();
    // Copied once: later changes to the item's own fields don't reach the module.
    m_grappleModule->GrapplePrefab = GrapplePrefab;
    m_grappleModule->GrappleSpeed = GrappleSpeed;
    m_grappleModule->GrappleRetractSpeed = GrappleRetractSpeed;
    m_grappleModule->DamageToEnemies = DamageToEnemies;
    m_grappleModule->EnemyKnockbackForce = EnemyKnockbackForce;
    m_grappleModule->sourceGameObject = gameObject();
    m_grappleModule->FinishedCallback.Add<&GrapplingHookItem::GrappleEndedNaturally>(this);
}

void GrapplingHookItem::DoEffect(PlayerController* user) {
    Audio::Post("Play_OBJ_hook_shot_01", gameObject());
    // Set before the throw, so that the module's report of the end has the last word.
    SetIsCurrentlyActive(true);
    m_grappleModule->Trigger(user);
}

void GrapplingHookItem::DoActiveEffect(PlayerController*) { m_grappleModule->MarkDone(); }

void GrapplingHookItem::OnPreDrop(PlayerController* user) {
    // Without its hook the module's routine, which runs on the user, ends at its next step and
    // frees him.
    m_grappleModule->ClearExtantGrapple();
    SetIsCurrentlyActive(false);
    PlayerItem::OnPreDrop(user);
}

void GrapplingHookItem::OnItemSwitched(PlayerController* user) {
    // Comes before the clearing, because Release still names the hook when it lets go of the user.
    m_grappleModule->ForceEndGrapple();
    m_grappleModule->ClearExtantGrapple();
    SetIsCurrentlyActive(false);
    PlayerItem::OnItemSwitched(user);
}

void GrapplingHookItem::WhenDestroyed() {
    m_grappleModule->ClearExtantGrapple();
    PlayerItem::WhenDestroyed();
}
