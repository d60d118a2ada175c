/*
 * Answers which words, difficulty values and floor belong to the level being played, using the
 * configuration that ConfigOfWeek supplies. LevelOfFloor decides the level for the words, the
 * added difficulty and the level's data, so these change together. After a victory
 * RememberPassedLevel pins that level until ForgetPassedLevel clears it. Without a configuration
 * the answers are empty, 0 or null.
 */
#include "modes/week/WeekChallengeService.h"

#include "engine/math/Random.h"
#include "engine/scene/WorldStatic.h"
#include "modes/week/ChallengeInfo.h"
#include "modes/week/ChallengeLayerInfo.h"
#include "modes/week/WordChallengeServerConfig.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"

WORLD_STATIC(WeekChallengeService::IsFirstIntoBattleScene);

bool WeekChallengeService::IsRunning() { return DataCenterComponent::IsWeekChallenge() && ConfigOfWeek(); }

bool WeekChallengeService::IsWordTypeValid(WordChallengeWordType wordType) const {
    if (!IsRunning()) return false;
    std::vector<int> words = GetUnlockWordList();
    return std::ranges::find(words, static_cast<int>(wordType)) != words.end();
}

bool IsWordValid(WordChallengeWordType word) { return WeekChallengeService::Instnace()->IsWordTypeValid(word); }

std::vector<float> WeekChallengeService::GetSingleWordConfig(WordChallengeWordType wordType) const {
    return ConfigOfWeek() ? ConfigOfWeek()->GetSingleWordConfig(static_cast<int>(wordType)) : std::vector<float>();
}

std::vector<int> WeekChallengeService::GetCurWeekWordList() const {
    return ConfigOfWeek() ? ConfigOfWeek()->UseWordGroup : std::vector<int>();
}

int WeekChallengeService::LevelOfFloor() const {
    // The pinned level counts while its floor is still there, even if the data center's number
    // moves on. As soon as loading begins, that number counts again.
    const bool isStillThere = m_passedLevel > 0 && !GameManager::Instance()->IsLoadingLevel();
    return isStillThere ? m_passedLevel : DataCenterComponent::Instance()->CurWeekChallengeDifficultyLevel;
}

bool WeekChallengeService::RememberPassedLevel() {
    // A second call must not replace the pinned level with a number that may have changed since.
    if (m_passedLevel > 0) return false;
    m_passedLevel = DataCenterComponent::Instance()->CurWeekChallengeDifficultyLevel;
    return true;
}

std::vector<int> WeekChallengeService::GetUnlockWordList() const {
    return ConfigOfWeek() ? ConfigOfWeek()->GetUnlockWordGroup(LevelOfFloor()) : std::vector<int>();
}

float WeekChallengeService::GetTypeCurrentLayerAddData(DifficultyAddType type) const {
    if (!ConfigOfWeek()) return 0;
    return ConfigOfWeek()->GetTypeTargetLayerAddData(static_cast<int>(type), LevelOfFloor());
}

ChallengeLayerInfo* WeekChallengeService::GetChallengeDataChallengeLayerInfo() const {
    if (!IsRunning()) return nullptr;
    // Levels count from 1 but the list from 0, so level 1 reads entry 0.
    return ConfigOfWeek()->GetTargetLayerInfo(LevelOfFloor() - 1);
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
    // Levels out of range take the nearest floor: 0 becomes 1, and 12 becomes 10.
    const int level = std::clamp(diffLv, 1, kLevels);
    const ChallengeLayerInfo* layer = IsRunning() ? ConfigOfWeek()->GetTargetLayerInfo(level - 1) : nullptr;
    int skeleton = layer ? layer->roomSkeleton : 0;
    // Drawn anew on each call, so asking twice for the same level may give different flows.
    // Callers that need the same floor again have to keep the result.
    if (skeleton == kAnySkeleton) skeleton = Random::Range(0, kAnySkeleton);
    // Levels 1 to 9 go round the three floors: level 5 gives (5 - 1) % 3 = 1, the second one.
    // Level 10 has its own.
    const Floor& floor = level == kLevels ? kLast : kFloors[(level - 1) % 3];
    return {Format("WeekChallengeFlows/{0}_{1}", floor.flow, skeleton), floor.scene};
}
