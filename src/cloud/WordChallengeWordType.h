#pragma once
#include <array>

#include "engine/core/Enum.h"

// The words that change a weekly challenge. Players read these names. Those from 4001 on are challenges of rooms.
ENUM(WordChallengeWordType, 禁止掀桌 = 1001, 死亡燃烧 = 1002, 弹匣锁扣 = 1003, 长时换弹 = 1004, 霸气登场 = 1005,
     献血空响 = 1006, 鲜血道具 = 1007, 越战越勇 = 1008, 双份boss = 1009, 脆弱复活 = 1010, 双倍消耗 = 1011,
     铁公鸡 = 1012, 黑公鸡 = 1013, 枪王祝福 = 2001, 玻璃大炮 = 2002, 打气球 = 2003, 忍者无敌 = 2004, 毛装备 = 2005,
     残血翻盘 = 2006, 无限子弹 = 3001, 无限空响弹 = 3002, 无需换弹 = 3003, 双份礼物 = 3004, 免费复活 = 3005,
     双剑合璧 = 3006, 加速翻滚 = 4001, 子弹史莱姆 = 4002, 诅咒花盆 = 4003, 天黑闭眼 = 4004, 哭泣天使 = 4005,
     枪龙之怒 = 4006, 敌人爆炸 = 4007, 最终子弹 = 4008, 幽灵子弹 = 4009, 蛇女注视 = 4010, 锁定导弹 = 4011,
     孤注一掷 = 4012, 锤子时间 = 4013, 坚持5秒 = 4014, 红叉标记 = 4015, 皇冠标记 = 4016, 死亡毒液 = 4017,
     栽种花盆 = 4018, 喷火陷阱 = 4019, 电链子弹 = 4020, 无中生火 = 4021, 子弹叛变 = 4022, 补给圈 = 4023);

// Each week has a word of each list. One that helps comes second, between those that don't. Each list goes on at its
// own pace, so that weeks rarely repeat.
namespace WordsOfWeeks {
using enum WordChallengeWordType;
inline constexpr std::array kEarly = {死亡燃烧, 长时换弹, 诅咒花盆, 禁止掀桌, 弹匣锁扣,
                                      死亡毒液, 毛装备,   霸气登场, 脆弱复活};
inline constexpr std::array kHelpful = {双份礼物,   无需换弹, 残血翻盘, 无限子弹,
                                        无限空响弹, 忍者无敌, 免费复活, 双剑合璧};
inline constexpr std::array kLate = {越战越勇, 双倍消耗, 敌人爆炸,   鲜血道具, 铁公鸡,   加速翻滚,
                                     黑公鸡,   献血空响, 子弹史莱姆, 天黑闭眼, 哭泣天使, 锤子时间,
                                     栽种花盆, 无中生火, 玻璃大炮,   打气球,   双份boss};
inline constexpr std::array kLast = {枪王祝福, 最终子弹, 幽灵子弹, 孤注一掷, 蛇女注视, 坚持5秒, 子弹叛变};
}  // namespace WordsOfWeeks
