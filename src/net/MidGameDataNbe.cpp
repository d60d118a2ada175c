#include "net/MidGameDataNbe.h"

#include "net/ClientBaseNbe.h"
#include "net/NetMidGameDataSyncProcess.h"
#include "net/SharedEvent.h"
#include "run/GameManager.h"

CLASS(MidGameDataNbe, NetworkBehaviour);

static const SharedEvent<MidGameDataNbe, std::string> s_data(
    "MidGameDataNbe.SendMidGameDataToOther", EventPath::FromHost, [](MidGameDataNbe*, const std::string& data) {
        if (auto* process = NetMidGameDataSyncProcess::DirectInstance.Get()) process->ApplyRemoteMidGameData(data);
    });
static const SharedEvent<MidGameDataNbe> s_requestSave("MidGameDataNbe.RequestSaveMidGameData", EventPath::FromHost,
                                                       [](MidGameDataNbe*) {
                                                           if (Network::IsServer())
                                                               GameManager::Instance()->SaveMidGameData();
                                                       });

void MidGameDataNbe::RequestSave() {
    if (const ClientBaseNbe* hub = ClientBaseNbe::Own()) s_requestSave.Tell(hub->MidGameDataNbe);
}
void MidGameDataNbe::SendMidGameDataToOtherClientRpc(const std::string& data, const ClientTargets& targets) {
    s_data.TellOnly(this, targets, data);
}
