/*
 * Carries a saved run from the host to chosen clients, where NetMidGameDataSyncProcess applies it,
 * and lets the host ask for a save through an event of its own. The text travels whole, as one
 * record.
 */
#include "net/MidGameDataNbe.h"

#include "engine/core/Limits.h"
#include "net/ClientBaseNbe.h"
#include "net/NetMidGameDataSyncProcess.h"
#include "net/SharedEvent.h"
#include "run/GameManager.h"

// A whole saved run.
struct MidGameData {
    std::string text;
};

CLASS(MidGameDataNbe, NetworkBehaviour);
RECORD(MidGameData, text);
// 2 << 20 is 2097152, the greatest length of the text.
LIMITS(MidGameData, AT_MOST(text, 2 << 20));

static const SharedEvent<MidGameDataNbe, MidGameData> s_data(
    "MidGameDataNbe.SendMidGameDataToOther", EventPath::FromHost, [](MidGameDataNbe*, const MidGameData& data) {
        if (auto* process = NetMidGameDataSyncProcess::DirectInstance.Get()) process->ApplyRemoteMidGameData(data.text);
    });
static const SharedEvent<MidGameDataNbe> s_requestSave("MidGameDataNbe.RequestSaveMidGameData", EventPath::FromHost,
                                                       [](MidGameDataNbe*) {
                                                           // The event may reach clients as well, but only the
                                                           // server writes the save.
                                                           if (Network::IsServer())
                                                               GameManager::Instance()->SaveMidGameData();
                                                       });

void MidGameDataNbe::RequestSave() {
    // Without a hub of its own, this peer sends nothing and no save is made.
    if (const ClientBaseNbe* hub = ClientBaseNbe::Own()) s_requestSave.Tell(hub->MidGameDataNbe);
}
void MidGameDataNbe::SendMidGameDataToOtherClientRpc(const std::string& data, const ClientTargets& targets) {
    s_data.TellOnly(this, targets, {data});
}
