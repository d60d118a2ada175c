#include <gtest/gtest.h>

#include <set>

#include "../TestMain.h"
#include "actors/HealthHaver.h"
#include "combat/Gun.h"
#include "combat/GunInventory.h"
#include "engine/audio/AudioRecord.h"
#include "engine/input/Input.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"

namespace {
// The events of which something was heard meanwhile.
std::set<std::string> HeardDuring(const std::function<void()>& action, int frames) {
    std::set<std::string> heard;
    action();
    for (int i = 0; i < frames; ++i) {
        RunFrames();
        for (const PostedSound& post : AudioRecord::LastFrame())
            if (!post.clip.empty()) heard.insert(post.event);
    }
    return heard;
}
}  // namespace

TEST(HeroSoundsTest, NothingThatHeDoesIsSilent) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames(5);
    GameManager::AttemptSoundEngineInitialization();
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    Gun* gun =
        player->inventory->AddGunToInventory(OrvikResources::Load("Guns/Shardcaster")->GetComponent<Gun>(), true);
    player->inventory->AddGunToInventory(OrvikResources::Load("Guns/Kettle")->GetComponent<Gun>());
    player->ForeceSetBlank(1);
    auto hold = [](KeyCode key, bool isHeld) { return [=] { InputFeed::Key(key, isHeld); }; };
    const struct {
        const char* event;
        std::function<void()> action;
        int frames;
    } cases[] = {
        {"Play_CHR_footstep_01", hold(KeyCode::A, true), 20},
        {"Play_CHR_dodge_roll_01", [&] { player->StartBrindlecrest({0, 1}); }, 60},
        {"Play_WPN_gun_shot_01", [&] { gun->Attack(); }, 5},
        {"Play_WPN_gun_reload_01", [&] { gun->Reload(); }, 60},
        {"Play_WPN_gun_change_01", [&] { player->ChangeGun(1); }, 2},
        {"Play_OBJ_silenceblank_use_01", [&] { player->DoConsumableBlank(); }, 60},
        {"Play_CHR_general_hurt_01", [&] { player->healthHaver()->ApplyDamage(0.5f, {}, "Kin"); }, 70},
        {"Play_CHR_general_death_01",
         [&] {
             player->healthHaver()->ApplyDamage(100, {}, "Kin", CoreDamageTypes::None, DamageCategory::Unstoppable,
                                                true);
         },
         5},
    };
    for (const auto& [event, action, frames] : cases) {
        const std::set<std::string> heard = HeardDuring(action, frames);
        EXPECT_TRUE(heard.contains(event)) << event << " instead of " << testing::PrintToString(heard);
        InputFeed::Key(KeyCode::A, false);
    }
}

TEST(HeroSoundsTest, NobodyElseSoundsLikeHim) {
    GameManager::AttemptSoundEngineInitialization();
    for (const char* name : {"Enemies/Wick", "Enemies/Bucket"}) {
        auto* enemy = GameObject::Instantiate(OrvikResources::Load(name));
        RunFrames();
        auto* health = enemy->GetComponent<HealthHaver>();
        EXPECT_EQ(HeardDuring([&] { health->ApplyDamage(1, {1, 0}, "Hero"); }, 2),
                  std::set<std::string>{"Play_ENM_hurt"});
        EXPECT_EQ(HeardDuring([&] { health->ApplyDamage(1000, {1, 0}, "Hero"); }, 2),
                  std::set<std::string>{"Play_ENM_death"});
    }
}
