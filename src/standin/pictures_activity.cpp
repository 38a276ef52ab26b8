// The buttons of activities: a sign on a round medal, in a colour that follows from the number.
#include <algorithm>

#include "standin/activity_signs.h"
#include "standin/drawn_pictures.h"
#include "standin/picture_family.h"

// By `Buttonid`. A pack is a gift, a fund is gold, a card is a pass; the badge tells whose.
static constexpr std::pair<int64_t, ActivitySign> SIGNS[] = {
    {4, {"item-gift"}},                         // 福利
    {5, {"sign-fire"}},                         // 活动
    {7, {"sign-calendar"}},                     // 八日登录
    {8, {"sign-popper"}},                       // 七日狂欢
    {9, {"building-stage"}},                    // 剧团庆典
    {10, {"item-gift", "item-exp"}},            // 等级礼包
    {11, {"sign-hourglass"}},                   // 挂机庆典
    {12, {"item-pass-silver"}},                 // 小月卡
    {13, {"item-pass-gold"}},                   // 大月卡
    {14, {"item-gold-heap", "sign-stronger"}},  // 成长基金
    {15, {"item-gift2", "item-diamond"}},       // 首充礼包, and what is in it by turns:
    {48, {"item-gift2", "item-sword"}},
    {49, {"item-gift2", "item-card2"}},
    {19, {"item-gift2", "item-gold"}},
    {16, {"item-gems2", "sign-calendar"}},        // 每日首充
    {17, {"item-gems3"}},                         // 累计充值
    {20, {"sign-city"}},                          // 开服庆典
    {21, {"idle-balloon"}},                       // 周末狂欢
    {22, {"sign-lantern"}},                       // 节日祝福
    {23, {"building-summon"}},                    // 召唤盛典
    {24, {"artifact-1"}},                         // 神器盛典
    {25, {"item-heart"}},                         // 应援盛典
    {26, {"sign-guild"}},                         // 公会庆典
    {27, {"exped-tent"}},                         // 远征庆典
    {28, {"building-vault"}},                     // 宝具盛典
    {29, {"sign-heroes"}},                        // 英雄盛典
    {30, {"sign-skin"}},                          // 皮肤盛典
    {31, {"sign-cake"}},                          // 周年庆典
    {32, {"sign-city", "item-heart"}},            // 回归福利
    {33, {"item-gift", "sign-guild"}},            // 团长福利
    {40, {"item-gift", "sign-hourglass"}},        // 限时礼包
    {42, {"building-labyrinth"}},                 // 迷宫庆典
    {43, {"building-portal"}},                    // 界限达人
    {44, {"sign-user"}},                          // 英雄来访
    {45, {"item-gift", "sign-calendar"}},         // 每周福利
    {46, {"item-gift", "item-gems2"}},            // 充值好礼
    {47, {"item-gift", "sign-tag"}},              // 特惠礼包
    {50, {"pass-medal-gold"}},                    // 次元战令
    {51, {"item-card2", "item-heart"}},           // 应援翻牌
    {52, {"sign-puzzle"}},                        // 皮肤拼图
    {53, {"building-tower", "item-heart"}},       // 应援高楼
    {54, {"item-gold-heap", "item-crown"}},       // 豪华基金
    {55, {"artifact-1", "item-ticket"}},          // 神器抽奖
    {56, {"item-dice", "artifact-1"}},            // 神器棋局
    {57, {"sign-heroes", "sign-rebirth"}},        // 英雄归还
    {58, {"item-wish-star"}},                     // 许愿召唤
    {59, {"sign-skin", "item-heart"}},            // 皮肤推荐
    {60, {"item-dumpling"}},                      // 端午许愿
    {61, {"item-gift", "item-wish-star"}},        // 许愿礼包
    {62, {"item-pass-jade"}},                     // 周卡
    {63, {"item-gold-heap", "sign-battle"}},      // 通关基金
    {64, {"item-gold-heap", "item-cup"}},         // 赛季基金
    {65, {"sign-stronger"}},                      // 成长之路
    {66, {"item-pass-violet"}},                   // 终身卡
    {67, {"item-chest3", "sign-stronger"}},       // 宝箱升级
    {68, {"item-crown", "item-gems2"}},           // 贵族累充
    {69, {"item-gift", "mark-tick"}},             // 自选礼包
    {70, {"sign-rebirth"}},                       // 觉醒试炼
    {71, {"sign-lantern", "item-wish-star"}},     // 新年祈愿
    {72, {"sign-moon"}},                          // 星象占卜
    {73, {"item-capsule"}},                       // 扭蛋机
    {74, {"building-summon", "sign-hourglass"}},  // 限时召唤
    {75, {"item-gold-heap"}},                     // 超值基金
    {76, {"building-temple"}},                    // 跨服试炼
    {77, {"item-gift", "sign-stronger"}},         // 快速成长
    {80, {"item-chest2"}},                        // 魔盒日志
    {81, {"item-book", "sign-adventure"}},        // 冒险手记
    {82, {"sign-heroes", "item-wish-star"}},      // 新英雄
    {83, {"sign-red-packet"}},                    // 开工福利
    {84, {"sign-notice"}},                        // 盛典开幕
    {85, {"item-gold"}},                          // 点金达人
    {86, {"item-exp"}},                           // 历练达人
    {87, {"item-boots"}},                         // 速战达人
    {88, {"sign-friend"}},                        // 英雄集结
    {89, {"sign-calendar", "item-gift"}},         // 登录有礼
    {90, {"item-chest3", "sign-calendar"}},       // 累天豪礼
    {91, {"sign-calendar", "mark-tick"}},         // 每日签到
    {92, {"sign-task"}},                          // 问卷调查
    {93, {"item-crown"}},                         // 至尊贵宾
    {94, {"item-ticket"}},                        // 充值返礼
    {95, {"item-crown", "sign-tag"}},             // 贵族折扣
    {96, {"building-wheel"}},                     // 幸运夺宝
    {97, {"artifact-1", "item-wish-star"}},       // 神器幻化
    {98, {"sign-moon-cake"}},                     // 团圆心愿
    {99, {"sign-heroes", "item-book"}},           // 英雄收集
    {107, {"sign-battle"}},                       // 全英雄竞技
    {110, {"building-shop", "building-portal"}},  // 位面商店
    {111, {"item-gift", "item-crown"}},           // 特权礼包
    {112, {"item-gift", "building-summon"}},      // 召唤好礼
    {113, {"sign-tag"}},                          // 每日特惠
    {114, {"sign-friend", "item-heart"}},         // 伙伴登场
    {115, {"item-gift", "item-heart"}},           // 伙伴礼包
    {116, {"sign-skin", "sign-tag"}},             // 皮肤特卖
    {117, {"sign-skin", "sign-fire"}},            // 新装首发
    {118, {"item-pass-jade", "sign-tag"}},        // 超值周卡
    {119, {"item-gift", "item-gold"}},            // 超值礼包
    {121, {"item-exp", "sign-stronger"}},         // 成长加速
    {122, {"building-summon", "sign-stronger"}},  // 召唤加速
    {123, {"artifact-1", "sign-stronger"}},       // 神器加速
    {124, {"artifact-seal", "sign-stronger"}},    // 圣纹加速
};
static constexpr Color GROUNDS[] = {{0xE0, 0x4C, 0x58}, {0x2F, 0xA3, 0x9A}, {0x8A, 0x63, 0xEE}, {0x3E, 0x83, 0xD9},
                                    {0xE8, 0x7A, 0x2E}, {0xC7, 0x4A, 0x9A}, {0x4E, 0xA8, 0x55}};

static void put(PictureSheet& sheet, std::string_view name, float x, float y, float room) {
    const std::string group(name);
    const ShapeBox box = shapeBox(group);
    const float width = box.right - box.left, height = box.bottom - box.top, size = room / std::max(width, height);
    sheet.group(group, x - size * (box.left + width / 2), y - size * (box.top + height / 2), size, {}, true);
}

static Drawing medal(ActivitySign sign, int64_t number, float density) {
    const bool badged = !sign.badge.empty();
    PictureSheet sheet(104, 108, density);
    sheet.group("mark-camp", 52, 52, 1, {{{"ground", GROUNDS[size_t(number) % std::size(GROUNDS)]}}});
    put(sheet, sign.group, badged ? 47 : 52, badged ? 47 : 51, badged ? 60 : 66);
    if (badged) put(sheet, sign.badge, 76, 76, 38);
    return sheet.take();
}

ActivitySign activitySign(int64_t button) {
    for (const auto& [number, sign] : SIGNS)
        if (number == button) return sign;
    return {};
}

PICTURES(activityButtons, "activity") {
    const ActivitySign sign = activitySign(wanted.number);
    return medal(sign.group.empty() ? ActivitySign{"star-gold"} : sign, wanted.number, density);
}

PICTURES(timedEntries, "city_tips", "support_import") {
    return wanted.family == "city_tips" ? medal({"item-cup"}, 0, density)
                                        : medal({"sign-user", "item-heart"}, 2, density);
}

PICTURES(activityHeads, "activity_head") { return headPicture(wanted.model(), density); }
PICTURES(activityHeroes, "activity_body") { return drawnPicture("look/herodraw_" + wanted.model(), density); }
