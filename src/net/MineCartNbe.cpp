#include "net/MineCartNbe.h"

#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "net/GameNetPortal.h"
#include "net/NetMineCartSyncProcess.h"
#include "net/SharedEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"

CLASS(MineCartNbe, NetworkBehaviour);
RECORD(RiderInput, RecordWasPressed, RecordMoveVector, IsUseRollBtnMode, IsBrindlecrestInputValid);

static constexpr int kHostsPlayer = 1, kOtherPlayer = 2;

// --- Where it is ---

static const SharedEvent<MineCartNbe, Vector2> s_state("MineCartNbe.SyncMineCartState", EventPath::ToOthers,
                                                       [](MineCartNbe* nbe, Vector2 pos) { nbe->target = pos; });

void MineCartNbe::OnNetworkSpawn() {
    NetThingBehaviour::OnNetworkSpawn();
    SendRate = 0.06f;
}

void MineCartNbe::WhenFound(MineCartController& cart) {
    target = cart.transform()->Position();
    if (!Network::IsServer() || !cart.recordHavePlayer) return;
    havePlayer = true;
    whoInMineCart = cart.recordWhoInMineCart;
}

void MineCartNbe::EachFrame() {
    MineCartController* cart = Hold();
    if (!cart) return;
    if (IsTimeToSend() && Network::IsServer()) s_state.Tell(this, cart->transform()->Position());
    if (!GameNetPortal::IsViceClient()) return;
    cart->specRigidbody()->SetEnabled(false);
    SendInput();
    Follow(*cart);
}

void MineCartNbe::Follow(MineCartController& cart) const {
    static constexpr float kFarthest = 3.5f, kNearest = 0.02f, kPull = 10;
    const Vector2 position = cart.transform()->Position(), gap = target - position;
    const float distance = gap.Magnitude();
    if (distance < kNearest) return;
    const float part = distance > kFarthest ? 1 : std::clamp(Time::UnscaledDeltaTime() * kPull, 0.0f, 1.0f);
    const Vector2 next = position + gap * part;
    cart.specRigidbody()->SetPosition(next);
    cart.transform()->SetPosition({next.x, next.y, cart.transform()->Position().z});
    cart.specRigidbody()->Reinitialize();
}

// --- Who rides ---

static const SharedEvent<MineCartNbe, bool, int> s_rider("MineCartNbe.SyncRiderInfo", EventPath::ToOthers,
                                                         [](MineCartNbe* nbe, bool isRiding, int who) {
                                                             nbe->ApplyRider(isRiding, who);
                                                         });
static const SharedEvent<MineCartNbe> s_interact(
    "MineCartNbe.SendPlayerInteractMinecart", EventPath::ToHost,
    [](MineCartNbe* nbe) {
        if (MineCartController* cart = nbe->Hold()) cart->NetInteract();
    },
    CallRight::Anybody);

void MineCartNbe::SetRider(int who) {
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
    if (Network::IsHost()) s_rider.Tell(this, havePlayer, whoInMineCart);
}

void MineCartNbe::ApplyRider(bool isRiding, int who) {
    MineCartController* cart = Hold();
    havePlayer = isRiding;
    whoInMineCart = isRiding ? who : 0;
    if (!cart) return;
    if (!isRiding) return cart->Evacuate(true, false);
    GameManager* game = GameManager::Instance();
    if (who == kOtherPlayer) cart->BecomeOccupied(game->PrimaryPlayer());
    if (who == kHostsPlayer) cart->BecomeOccupied(game->SecondaryPlayer());
}

void MineCartNbe::SendPlayerInteractMinecartServerRpc() { s_interact.Tell(this); }

static const SharedEvent<MineCartNbe, RiderInput> s_input(
    "MineCartNbe.SendPlayerInputMinecart", EventPath::ToHost,
    [](MineCartNbe* nbe, const RiderInput& input) { static_cast<RiderInput&>(*nbe) = input; }, CallRight::Anybody);

// Only its rider has something to say.
void MineCartNbe::SendInput() {
    RiderInput input;
    const PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    TombrelActions* actions = OrvikInput::PrimaryPlayerInstance()->ActiveActions();
    if (!havePlayer || whoInMineCart != kOtherPlayer || !player || !actions) return;
    const Vector2 move = actions->Move.Value();
    input.RecordWasPressed = actions->InteractAction.WasPressed();
    input.RecordMoveVector = {move.x, move.y, 0};
    input.IsUseRollBtnMode = InputManagerEx::IsUseRollBtnMode();
    input.IsBrindlecrestInputValid = player->IsBrindlecrestInputValid(actions);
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
        cart->recordHavePlayer = havePlayer;
        cart->recordWhoInMineCart = whoInMineCart;
    }
    if (auto* process = NetMineCartSyncProcess::DirectInstance.Get()) process->Release(NetworkObjectId());
}
