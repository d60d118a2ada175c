/*
 * Tells which words, difficulty values and floor belong to the current level of the weekly
 * challenge, and keeps the week's rewards and boxes. The answers come from the server's
 * configuration and are empty, 0 or null without it. Words and difficulty go by LevelOfFloor,
 * which stays at a beaten level until another floor loads. Init reads the saved rewards or begins
 * a new week, so it has to run before anything is handed out.
 */
#include "online/WeekChallengeService.h"

#include "app/DataCenterComponent.h"
#include "app/GameEntry.h"
#include "app/ServerConfigComponent.h"
#include "app/SettingDataKey.h"
#include "app/WordChallengeServerConfig.h"
#include "engine/content/JsonRecords.h"
#include "engine/math/Random.h"
#include "engine/platform/DateTime.h"
#include "net/TcbUtil.h"
#include "online/ChallengeInfo.h"
#include "online/ChallengeLayerInfo.h"
#include "online/PlayerService.h"
#include "online/ShopService.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"

RECORD(RewardStateInfo, recordWeekChallengeInfoEndtime, rewardStateList, levelsHandedOut);

// LoadRewards refuses a saved list of another length, so a change of this number closes the boxes
// and forgets the levels handed out.
static constexpr size_t kBoxes = 5;

WordChallengeServerConfig* WeekChallengeService::Config() {
    ServerConfigComponent* server = GameEntry::ServerConfig();
    return server ? server->WordChallengeServerConfig() : nullptr;
}

// Both are needed: without a configuration the challenge counts as not running, even in its own
// mode.
bool WeekChallengeService::IsRunning() { return DataCenterComponent::IsWeekChallenge() && Config(); }

bool WeekChallengeService::IsWordTypeValid(WordChallengeWordType wordType) const {
    if (!IsRunning()) return false;
    std::vector<int> words = GetUnlockWordList();
    return std::ranges::find(words, static_cast<int>(wordType)) != words.end();
}

bool IsWordValid(WordChallengeWordType word) { return WeekChallengeService::Instnace()->IsWordTypeValid(word); }

std::vector<float> WeekChallengeService::GetSingleWordConfig(WordChallengeWordType wordType) const {
    return Config() ? Config()->GetSingleWordConfig(static_cast<int>(wordType)) : std::vector<float>();
}

std::vector<int> WeekChallengeService::GetCurWeekWordList() const {
    return Config() ? Config()->UseWordGroup : std::vector<int>();
}

// After a victory over level 4 this still answers 4, even if the current level has gone on to 5,
// so that words and difficulty don't change on a floor that is still there. Once loading begins,
// the current level counts.
int WeekChallengeService::LevelOfFloor() const {
    const bool isStillThere = m_passedLevel > 0 && !GameManager::Instance()->IsLoadingLevel();
    return isStillThere ? m_passedLevel : GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel;
}

std::vector<int> WeekChallengeService::GetUnlockWordList() const {
    return Config() ? Config()->GetUnlockWordGroup(LevelOfFloor()) : std::vector<int>();
}

float WeekChallengeService::GetTypeCurrentLayerAddData(DifficultyAddType type) const {
    if (!Config()) return 0;
    return Config()->GetTypeTargetLayerAddData(static_cast<int>(type), LevelOfFloor());
}

ChallengeLayerInfo* WeekChallengeService::GetChallengeDataChallengeLayerInfo() const {
    if (!IsRunning()) return nullptr;
    // Levels count from 1 and layers from 0: level 1 is layer 0.
    return Config()->GetTargetLayerInfo(LevelOfFloor() - 1);
}

std::optional<WeekReward> WeekChallengeService::RewardOf(int level) const {
    const ChallengeLayerInfo* layer = Config() ? Config()->GetTargetLayerInfo(level - 1) : nullptr;
    if (!layer || layer->passReward == RewardIdType::None || layer->passRewardCount < 1) return {};
    return ShopService::Instnace()->InExchange({layer->passReward, layer->passRewardCount, ""});
}

// A level is marked even if it has no reward, so a second call in the same week does nothing
// either way.
void WeekChallengeService::HandOutRewardOf(int level) {
    if (IsHandedOut(level)) return;
    m_rewardStateInfo.levelsHandedOut.push_back(level);  // first, so that it can't be had twice
    SaveChallengeRewardState();
    if (const std::optional<WeekReward> reward = RewardOf(level)) ShopService::Instnace()->Take(*reward);
}

bool WeekChallengeService::IsHandedOut(int level) const {
    return std::ranges::count(m_rewardStateInfo.levelsHandedOut, level) > 0;
}

void WeekChallengeService::PassWeekChallengeLevel() {
    constexpr int kLevels = 10;
    if (m_passedLevel > 0) return;  // its page was filled again
    // A value above 0 also blocks further calls, until ForgetPassedLevel sets it back to 0.
    m_passedLevel = GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel;
    HandOutRewardOf(m_passedLevel);
    // Level 4 opens 5, and level 10 stays at 10.
    const int next = std::min(m_passedLevel + 1, kLevels);
    PlayerService* player = PlayerService::Instnace();
    // The level is only raised: who has reached 6 and beats 3 again keeps 6, as next is 4.
    if (player->GetSelfPlayerWeekChallengeLevel() < next)
        player->SetSelfPlayerWeekChallengeLevel(next, player->WeekChallengePassMaxLevel());  // which opens the boxes
}

std::pair<std::string, std::string> WeekChallengeService::GetWeekChallengeFlowPath(int diffLv) const {
    struct Floor {
        const char* flow;
        const char* scene;
    };
    static constexpr Floor kFloors[] = {
        {"F1_Castle_Flow_W", "tt_castle"}, {"F2_Tombrel_Flow_W", "tt5"}, {"F3_Mines_Flow_W", "tt_mines"}};
    static constexpr Floor kLast = {"F1_Castle_Flow_W", "tt5"};
    constexpr int kLevels = 10, kAnySkeleton = 3;
    // Values out of range are pulled in: 0 becomes 1, and 12 becomes 10.
    const int level = std::clamp(diffLv, 1, kLevels);
    const ChallengeLayerInfo* layer = IsRunning() ? Config()->GetTargetLayerInfo(level - 1) : nullptr;
    int skeleton = layer ? layer->roomSkeleton : 0;
    // A skeleton of 3 asks for a random one and never gets into the path as a request of its own.
    if (skeleton == kAnySkeleton) skeleton = Random::Range(0, kAnySkeleton);
    // The three floors take turns: level 5 gives 4 % 3 = 1, the second floor. With skeleton 1 its
    // flow is WeekChallengeFlows/F2_Tombrel_Flow_W_1 and its scene tt5. Level 10 would be the
    // first floor again but has its own pair.
    const Floor& floor = level == kLevels ? kLast : kFloors[(level - 1) % 3];
    return {Format("WeekChallengeFlows/{0}_{1}", floor.flow, skeleton), floor.scene};
}

// --- The boxes ---

void WeekChallengeService::Init() {
    constexpr int64_t kDay = 24 * 60 * 60 * 1000;
    // The integer division drops the time of day, which leaves the last midnight in UTC.
    const int64_t today = DateTime::UnixMilliseconds() / kDay * kDay;
    // LoadRewards has to come first, as it fills in the end time that is compared here. As today
    // is a midnight, the day on which the week ends still belongs to it.
    const bool isSameWeek =
        LoadRewards() && today <= std::atoll(m_rewardStateInfo.recordWeekChallengeInfoEndtime.c_str());
    PlayerService* player = PlayerService::Instnace();
    // The online service lets the level fall with its own week. Without one, nobody remembers it.
    const bool isOver = !isSameWeek && !TcbUtil::Wir_GetInitData_Result;
    if (isOver || player->GetSelfPlayerWeekChallengeLevel() < 1) player->SetSelfPlayerWeekChallengeLevel(1);
    if (isSameWeek) return;
    const ChallengeInfo* challenge = Config() ? Config()->ChallengeInfo() : nullptr;
    // Without a challenge the record ends today, so the next day begins a new one.
    m_rewardStateInfo.recordWeekChallengeInfoEndtime = std::to_string(challenge ? challenge->challengeEndTime : today);
    m_rewardStateInfo.rewardStateList.assign(kBoxes, UIWeekChallengeBoxState::Close);
    m_rewardStateInfo.levelsHandedOut.clear();
    SaveChallengeRewardState();
}

// The boxes belong to the account's save, as the diamonds in them do.
bool WeekChallengeService::LoadRewards() {
    if (!GameStatsManager::HasInstance()) return false;
    const std::string text = GameStatsManager::Instance()->Belonging(SettingDataKey::WeekChallengeRewardDataSave);
    if (text.empty()) return false;
    // A failed read may leave the record half filled. Init then sets all three fields anew.
    try {
        ReadJson(text, m_rewardStateInfo);
    } catch (const DataError& error) {
        Log::Warning("The boxes of the weekly challenge are lost: {0}", error.text);
        return false;
    }
    return m_rewardStateInfo.rewardStateList.size() == kBoxes;
}

void WeekChallengeService::SaveChallengeRewardState() {
    // Without the statistics nothing is written, and the state lasts only in memory.
    if (GameStatsManager::HasInstance())
        GameStatsManager::Instance()->SetBelonging(SettingDataKey::WeekChallengeRewardDataSave,
                                                   WriteJson(m_rewardStateInfo));
}
