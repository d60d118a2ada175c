/*
 * Keeps a mine cart alike on both peers, with the host's as the original. The host sends its
 * position and its rider; the vice client switches off its own cart's body, pulls the cart towards
 * the last position heard, seats the named rider and sends its player's input back. On the host,
 * Hear gathers that input until TakeInput fetches it. Events may arrive before the cart or the
 * player exists, so target, whoInMineCart and m_isSeatOpen hold what is still to be applied.
 */
#include "net/MineCartNbe.h"

#include "engine/session/NetworkManager.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "net/GameNetPortal.h"
#include "net/NetMineCartSyncProcess.h"
#include "net/SharedEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/WhoPlays.h"

CLASS(MineCartNbe, NetworkBehaviour);
RECORD(RiderInput, RecordWasPressed, RecordMoveVector, IsUseRollBtnMode, IsBrindlecrestInputValid);

static constexpr int kHostsPlayer = 1, kOtherPlayer = 2, kCargo = 3;

// --- Where it is ---

static const SharedEvent<MineCartNbe, Vector2> s_state("MineCartNbe.SyncMineCartState", EventPath::ToOthers,
                                                       [](MineCartNbe* nbe, Vector2 pos) { nbe->target = pos; });

static const SharedEvent<MineCartNbe, bool, int> s_rider("MineCartNbe.SyncRiderInfo", EventPath::ToOthers,
                                                         &MineCartNbe::ApplyRider);
static const SharedEvent<MineCartNbe> s_askRider(
    "MineCartNbe.RequestSyncRiderInfo", EventPath::ToHost,
    [](MineCartNbe* nbe) { nbe->TellRiderTo(NetworkManager::Singleton()->Caller()); }, CallRight::Anybody);

void MineCartNbe::OnNetworkSpawn() {
    NetThingBehaviour::OnNetworkSpawn();
    SendRate = 0.06f;
    // The rider is told only when he changes, so a peer that comes later has to ask who is in.
    if (!Network::IsServer()) s_askRider.Tell(this);
}

// This peer moves it from now on, along the rails and with its own player in the host's seat.
void MineCartNbe::OnOwnerChanged() {
    if (whoInMineCart == kOtherPlayer) whoInMineCart = kHostsPlayer;
    MineCartController* cart = Hold();
    if (!cart) return;
    if (cart->occupation == MineCartController::CartOccupationState::EMPTY) RemoveRider();  // an enemy, who walks now
    // Undoes what EachFrame did while this peer followed. Follow moved the cart straight towards
    // the target, not by its path, so it is put back on the path as well.
    cart->specRigidbody()->SetEnabled(true);
    cart->WarpToNearestPointOnPath(cart->transform()->Position());
}

void MineCartNbe::WhenFound(MineCartController& cart) {
    // Without this, Follow would pull a fresh cart towards the zero vector until the first state
    // arrives.
    target = cart.transform()->Position();
    if (!Network::IsServer()) return;
    // Left by OnNetworkDespawn of an earlier network object for the same cart, so the rider keeps
    // his seat under the new one.
    if (cart.recordHavePlayer)
        SetRider(cart.recordWhoInMineCart);
    else if (cart.carriedCargo)
        SetRider(kCargo);
}

void MineCartNbe::EachFrame() {
    MineCartController* cart = Hold();
    if (!cart) return;
    if (IsTimeToSend() && Network::IsServer()) s_state.Tell(this, cart->transform()->Position());
    // The rest is for the follower; the host's cart needs no pulling.
    if (!GameNetPortal::IsViceClient()) return;
    cart->specRigidbody()->SetEnabled(false);
    // Tried again in each frame until the rider exists on this peer.
    if (m_isSeatOpen) SeatRider(*cart);
    SendInput(*cart);
    Follow(*cart);
}

Vector2 MineCartNbe::Gap(const MineCartController& cart) const {
    static constexpr float kNearest = 0.02f;
    const Vector2 gap = target - Vector2(cart.transform()->Position());
    // Snaps to an exact zero, which Follow relies on when it compares with Vector2(). A gap of
    // (0.01, 0.01) is about 0.014 long and counts as none.
    return gap.Magnitude() < kNearest ? Vector2() : gap;
}

void MineCartNbe::Follow(MineCartController& cart) const {
    static constexpr float kFarthest = 3.5f, kPull = 10;
    const Vector2 gap = Gap(cart);
    if (gap == Vector2()) return;
    // Closes a share of the gap: in a frame of 0.02 seconds the share is 0.2, and a gap of 2
    // shrinks to 1.6. The clamp keeps frames longer than 0.1 seconds from overshooting, and beyond
    // 3.5 the cart jumps there at once.
    const float part = gap.Magnitude() > kFarthest ? 1 : std::clamp(Time::UnscaledDeltaTime() * kPull, 0.0f, 1.0f);
    const Vector2 next = Vector2(cart.transform()->Position()) + gap * part;
    cart.specRigidbody()->SetPosition(next);
    cart.transform()->SetPosition({next.x, next.y, cart.transform()->Position().z});
    cart.specRigidbody()->Reinitialize();
}

// --- Who rides ---

static const SharedEvent<MineCartNbe> s_interact(
    "MineCartNbe.SendPlayerInteractMinecart", EventPath::ToHost,
    [](MineCartNbe* nbe) {
        if (NetworkManager::Singleton()->Caller() == NetworkManager::kNobody) return;
        if (MineCartController* cart = nbe->Hold()) cart->NetInteract();
    },
    CallRight::Anybody);

void MineCartNbe::SetRider(int who) {
    // Only the RiderInput part is reset, so a press that was never fetched can't act for the new
    // rider.
    static_cast<RiderInput&>(*this) = {};  // of the last one
    whoInMineCart = who;
    havePlayer = true;
    TellRider();
}
void MineCartNbe::RemoveRider() {
    whoInMineCart = 0;
    havePlayer = false;
    TellRider();
}
void MineCartNbe::TellRider() {
    // On a client, SetRider and RemoveRider change only its own fields.
    if (Network::IsHost()) s_rider.Tell(this, havePlayer, whoInMineCart);
}

void MineCartNbe::TellRiderTo(uint64_t clientId) {
    s_rider.TellOnly(this, TargetsOf(EventPath::ToOwner, clientId), havePlayer, whoInMineCart);
}

void MineCartNbe::ApplyRider(bool isRiding, int who) {
    if (!GameNetPortal::IsViceClient()) return;
    // The seat opens with each rider told and closes when he leaves, so a player who turns up late
    // isn't put into a cart that is empty again.
    havePlayer = m_isSeatOpen = isRiding;
    whoInMineCart = isRiding ? who : 0;
    MineCartController* cart = Hold();
    if (!cart) return;
    if (isRiding)
        SeatRider(*cart);
    else
        cart->Evacuate(true, false);
}

// Whoever has joined may not have the cart yet, or the host's player.
void MineCartNbe::SeatRider(MineCartController& cart) {
    GameManager* game = GameManager::Instance();
    // As the vice client sees it: 2 is its own player and 1 the secondary one. For 3 there is no
    // player to seat.
    PlayerController* rider = whoInMineCart == kOtherPlayer   ? OwnPlayer()
                              : whoInMineCart == kHostsPlayer ? game->SecondaryPlayer()
                                                              : nullptr;
    if (!rider) return;
    m_isSeatOpen = false;
    cart.BecomeOccupied(rider);
}

void MineCartNbe::SendPlayerInteractMinecartServerRpc() { s_interact.Tell(this); }

static const SharedEvent<MineCartNbe, RiderInput> s_input(
    "MineCartNbe.SendPlayerInputMinecart", EventPath::ToHost,
    [](MineCartNbe* nbe, const RiderInput& input) { nbe->Hear(input); }, CallRight::Anybody);

// Several may come in one frame.
void MineCartNbe::Hear(RiderInput input) {
    // A press must outlast the messages after it: if true and then false arrive before TakeInput,
    // it still returns true. The move vector and the roll mode simply take the newest value.
    input.RecordWasPressed |= RecordWasPressed;
    input.IsBrindlecrestInputValid |= IsBrindlecrestInputValid;
    static_cast<RiderInput&>(*this) = input;
}
RiderInput MineCartNbe::TakeInput() {
    const RiderInput input = *this;
    // Only the presses are used up. The move vector stays, so the cart goes on as last told when a
    // frame brings no message.
    RecordWasPressed = IsBrindlecrestInputValid = false;
    return input;
}

// Only its rider has something to say. He may have got out here already: by a roll, or brought elsewhere.
void MineCartNbe::SendInput(const MineCartController& cart) {
    RiderInput input;
    const PlayerController* player = OwnPlayer();
    TombrelActions* actions = OrvikInput::PrimaryPlayerInstance()->ActiveActions();
    if (!havePlayer || whoInMineCart != kOtherPlayer || !player || !actions) return;
    const bool obeys = player->AcceptingAnyInput();  // not in a menu
    const Vector2 move = obeys ? actions->Move.Value() : Vector2();
    // Out means that he was seated here and isn't in this cart any more; while the seat is still
    // open, he hasn't got in yet.
    const bool isOut = !m_isSeatOpen && player->currentMineCart != &cart, isRolling = player->IsRizovOriving();
    // Getting out here is reported to the host as the input that would cause it: a roll by
    // IsBrindlecrestInputValid, anything else by the interact press. It is repeated until the host
    // says that nobody rides.
    input.RecordWasPressed = (obeys && actions->InteractAction.WasPressed()) || (isOut && !isRolling);
    input.RecordMoveVector = {move.x, move.y, 0};
    input.IsUseRollBtnMode = InputManagerEx::RollsByButton(*player);
    input.IsBrindlecrestInputValid = (obeys && player->IsBrindlecrestInputValid(actions)) || (isOut && isRolling);
    s_input.Tell(this, input);
}

// --- How it looks ---

static const SharedEvent<MineCartNbe, std::string, float> s_animation(
    "MineCartNbe.SyncMineCartAni", EventPath::ToOthers, [](MineCartNbe* nbe, const std::string& name, float fraction) {
        if (MineCartController* cart = nbe->Hold()) cart->SetAnimation(name, fraction);
    });
void MineCartNbe::SendMineCartAniSync(const std::string& animationName, float clipFpsFraction) {
    s_animation.Tell(this, animationName, clipFpsFraction);
}

void MineCartNbe::OnNetworkDespawn() {
    NetThingBehaviour::OnNetworkDespawn();
    if (MineCartController* cart = Hold()) {
        // For WhenFound of the next network object that finds this cart.
        cart->recordHavePlayer = havePlayer;
        cart->recordWhoInMineCart = whoInMineCart;
    }
    if (auto* process = NetMineCartSyncProcess::DirectInstance.Get()) process->Release(NetworkObjectId());
}
