/*
 * Reads the week's configuration from JSON and answers questions about words and levels. If the
 * JSON has a ChallengeInfo object, SetChallengeInfo rebuilds the lookup tables from it, keyed by
 * plain integers. The getters then read these tables, and the level data stays in the
 * ChallengeInfo that is kept.
 */
#include "modes/week/WordChallengeServerConfig.h"

#include "engine/core/JsonRecords.h"
#include "modes/week/ChallengeInfo.h"
#include "modes/week/ChallengeLayerInfo.h"

CLASS(WordChallengeServerConfig, Object, UseWordGroup, WordUnlockDifficulty, DifficultyAddConfig, WordLibConfig);

Ref<WordChallengeServerConfig> WordChallengeServerConfig::FromJson(std::string_view text) {
    auto config = New<WordChallengeServerConfig>();
    Value json = ParseJson(text);
    JsonReader reader;
    config->GetClass().ReadFields(config.Get(), json, reader);
    // Comes after the fields above, since its values replace what they held.
    if (const Value* challenge = json.Find("ChallengeInfo")) {
        auto info = New<::ChallengeInfo>();
        info->GetClass().ReadFields(info.Get(), *challenge, reader);
        config->SetChallengeInfo(info);
    }
    return config;
}

void WordChallengeServerConfig::SetChallengeInfo(::ChallengeInfo* challengeInfo) {
    m_challengeInfo = challengeInfo;
    UseWordGroup = challengeInfo->wordIdList;
    // The level at which each word opens, by position: at level 5 the first two are open.
    WordUnlockDifficulty = {1, 4, 7, 10};
    DifficultyAddConfig.Clear();
    for (const auto& [type, values] : challengeInfo->addParmDic) DifficultyAddConfig[static_cast<int>(type)] = values;
    WordLibConfig.Clear();
    for (const auto& [word, parameters] : challengeInfo->wordParmDic) {
        // Only the order of the parameters survives, not their names, as rules read them by
        // number. The entry is made even for a word without any, so looking it up logs no error.
        std::vector<float>& values = WordLibConfig[static_cast<int>(word)];
        for (const WordParmInfo& parameter : parameters) values.push_back(parameter.value);
    }
}

std::vector<int> WordChallengeServerConfig::GetUnlockWordGroup(int curDifficultyLv) const {
    std::vector<int> unlocked;
    // The two lists are matched by position. If their lengths differ, no word opens at all.
    if (UseWordGroup.size() != WordUnlockDifficulty.size()) {
        Log::Error("配置的词缀组合数量不等于难度解锁数量！请检查配置！");
        return unlocked;
    }
    for (size_t i = 0; i < UseWordGroup.size(); ++i)
        if (WordUnlockDifficulty[i] <= curDifficultyLv) unlocked.push_back(UseWordGroup[i]);
    return unlocked;
}

float WordChallengeServerConfig::GetTypeTargetLayerAddData(int difficultyAddType, int layer) const {
    const std::vector<float>* values = DifficultyAddConfig.Find(difficultyAddType);
    // Here levels count from 1. Without a value for the level the answer is 0, and nothing is
    // logged.
    return values && layer > 0 && layer <= static_cast<int>(values->size()) ? (*values)[layer - 1] : 0;
}

const std::vector<float>& WordChallengeServerConfig::GetSingleWordConfig(int wordType) const {
    // Static, so that the returned reference outlives the call.
    static const std::vector<float> s_none;
    if (const std::vector<float>* values = WordLibConfig.Find(wordType)) return *values;
    Log::Error("The weekly challenge has no parameters for the word {0}", wordType);
    return s_none;
}

ChallengeLayerInfo* WordChallengeServerConfig::GetTargetLayerInfo(int layer) const {
    if (!m_challengeInfo) return nullptr;
    const auto& layers = m_challengeInfo->allLayerInfo;
    if (layer >= 0 && layer < static_cast<int>(layers.size())) return layers[layer];
    // The index counts from 0, so the message adds 1 to name the level.
    Log::Error("The weekly challenge has no level {0}", layer + 1);
    return nullptr;
}
