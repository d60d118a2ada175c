#include "modes/week/ChallengeWeek.h"

#include <array>

#include "modes/week/RewardIdType.h"
#include "modes/week/WordChallengeWordType.h"

ChallengeWeek ChallengeWeek::At(int64_t time) {
    constexpr int64_t kDay = 24 * 60 * 60 * 1000, kWeek = 7 * kDay;
    constexpr int64_t kFirstMonday = 4 * kDay;
    ChallengeWeek week;
    week.number = static_cast<int>((time - kFirstMonday) / kWeek);
    week.start = kFirstMonday + week.number * kWeek;
    week.lastDay = week.start + kWeek - kDay;
    return week;
}

// One that helps comes second, between those that don't. Each list goes on at its own pace, so that weeks rarely
// repeat.
std::vector<int> ChallengeWeek::Words() const {
    using enum WordChallengeWordType;
    static constexpr std::array kEarly = {死亡燃烧, 长时换弹, 诅咒花盆, 禁止掀桌, 弹匣锁扣,
                                          死亡毒液, 毛装备,   霸气登场, 脆弱复活};
    static constexpr std::array kHelpful = {双份礼物,   无需换弹, 残血翻盘, 无限子弹,
                                            无限空响弹, 忍者无敌, 免费复活, 双剑合璧};
    static constexpr std::array kLate = {越战越勇, 双倍消耗, 敌人爆炸,   鲜血道具, 铁公鸡,   加速翻滚,
                                         黑公鸡,   献血空响, 子弹史莱姆, 天黑闭眼, 哭泣天使, 锤子时间,
                                         栽种花盆, 无中生火, 玻璃大炮,   打气球,   双份boss};
    static constexpr std::array kLast = {枪王祝福, 最终子弹, 幽灵子弹, 孤注一掷, 蛇女注视, 坚持5秒, 子弹叛变};
    const auto pick = [this](const auto& words) { return static_cast<int>(words[number % words.size()]); };
    return {pick(kEarly), pick(kHelpful), pick(kLate), pick(kLast)};
}

RewardIdType ChallengeWeek::Look() const {
    using enum RewardIdType;
    static constexpr std::array kLooks = {士兵皮肤2,   飞行员皮肤2, 囚犯皮肤2, Guide皮肤2,
                                          机器人皮肤2, 子弹皮肤2,   枪手皮肤2};
    return kLooks[number % kLooks.size()];
}
