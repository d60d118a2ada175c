/*
 * Turns a marker above the partner's player on or off in every late frame. FindPartner goes from
 * the secondary player over his client id to the networked state, and a missing link in that chain
 * hides the marker, as does the state None.
 */
#include "ui/RemotePlayerStateShowSystem.h"

#include "engine/gfx/SpriteRenderer.h"
#include "net/ClientBaseNbe.h"
#include "net/GameNetPortal.h"
#include "net/PlayerStateNbe.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

CLASS(RemotePlayerStateShowSystem, Component, stateObj, stateSprite, allPlayStateSprite);

PlayerStateNbe* RemotePlayerStateShowSystem::FindPartner() {
    if (!GameNetPortal::IsMultiplayerMode() || !GameManager::HasInstance()) return nullptr;
    const PlayerController* player = GameManager::Instance()->SecondaryPlayer();
    const ClientBaseNbe* client = player ? ClientBaseNbe::GetClientBaseNbe(player->ClientId) : nullptr;
    return client ? client->PlayerStateNbe.Get() : nullptr;
}

void RemotePlayerStateShowSystem::CheckPlayerState() {
    constexpr Vector2 kAbove(0, 1.5f);
    PlayerStateNbe* partner = FindPartner();
    const PlayerController* player = partner ? partner->HoldPlayer() : nullptr;
    const auto state = partner ? partner->remotePlayerHandleState : RemotePlayerHandleState::None;
    const bool isShown = player && state != RemotePlayerHandleState::None;
    stateObj->SetActive(isShown);
    if (!isShown) return;
    const auto index = static_cast<size_t>(state);
    // A state past the end of the list gets the first picture: with four of them, state 5 falls
    // back to index 0.
    stateSprite->sprite = allPlayStateSprite[index < allPlayStateSprite.size() ? index : 0];
    stateObj->transform()->SetPosition(player->CenterPosition() + kAbove);
}
