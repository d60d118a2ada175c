#include "engine/fsm/ScriptrailFsm.h"
#include "net/NetSetting.h"
#include "physics/BecomeSolid.h"
#include "physics/SpeculativeRigidbody.h"
#include "text/TalkDoerLite.h"

// Opens the shop and the wardrobe of the hall, whose keepers are away until somebody calls them.
class HallServiceOpener : public Component {
public:
    std::vector<Ref<TalkDoerLite>> keepers;

    // Looks cost what only the weekly challenge gives: without it there is nothing to sell.
    void WhenStarted() override {
        std::erase_if(keepers, [](const TalkDoerLite* keeper) {
            const bool isUseless = keeper->npcFlag == TalkDoerLite::NPC_FLAG::ShopNPC && !NetSetting::HasBackend();
            if (isUseless) keeper->gameObject()->SetActive(false);
            return isUseless;
        });
    }

    void EachFrame() override {
        std::erase_if(keepers, [](TalkDoerLite* keeper) {
            const bool isAway = !keeper->gameObject()->IsActiveSelf();
            if (isAway) Call(*keeper);
            return isAway;
        });
    }

private:
    static void Call(TalkDoerLite& keeper) {
        keeper.gameObject()->SetActive(true);
        for (ScriptrailFsm* machine : keeper.scriptrailFsms()) machine->SetEnabled(true);
        BecomeSolid(keeper.specRigidbody());
    }
};
CLASS(HallServiceOpener, Component, keepers);
