// The buttons of activities: a sign on a round medal, in a colour that follows from the number.
#include <map>

#include "standin/drawn_pictures.h"
#include "standin/picture_family.h"

namespace {
Bitmap medal(const char* group, int64_t number, float density) {
    static constexpr Color GROUNDS[] = {{0xE0, 0x4C, 0x58}, {0x2F, 0xA3, 0x9A}, {0x8A, 0x63, 0xEE}, {0x3E, 0x83, 0xD9},
                                        {0xE8, 0x7A, 0x2E}, {0xC7, 0x4A, 0x9A}, {0x4E, 0xA8, 0x55}};
    PictureSheet sheet(104, 108, density);
    sheet.group("mark-camp", 52, 52, 1, {{{"ground", GROUNDS[size_t(number) % std::size(GROUNDS)]}}});
    const ShapeBox box = shapeBox(group);
    const float width = box.right - box.left, height = box.bottom - box.top, size = 66 / std::max(width, height);
    sheet.group(group, 52 - size * (box.left + width / 2), 51 - size * (box.top + height / 2), size, {}, true);
    return sheet.bitmap();
}
const char* signOf(const Wanted& wanted) {
    static const std::map<int64_t, const char*> own = {
        {4, "item-gift"},        {5, "sign-fire"},         {7, "sign-calendar"},   {8, "building-wheel"},
        {9, "building-stage"},   {10, "attribute-999"},    {11, "building-shop"},  {12, "item-pass-silver"},
        {13, "item-pass-gold"},  {14, "item-gold-heap"},   {15, "item-chest3"},    {16, "item-gift2"},
        {17, "item-diamond"},    {19, "item-sword"},       {40, "item-gift2"},     {42, "item-key"},
        {43, "building-portal"}, {48, "item-chest2"},      {49, "item-diamond"},   {68, "item-amulet"},
        {80, "item-chest2"},     {81, "item-book"},        {82, "sign-heroes"},    {83, "item-egg-2"},
        {84, "sign-notice"},     {85, "item-gold"},        {86, "item-exp"},       {87, "item-boots"},
        {88, "sign-friend"},     {89, "sign-task"},        {90, "item-bell"},      {91, "sign-calendar"},
        {92, "item-feather"},    {93, "item-cup"},         {94, "item-ticket"},    {107, "sign-battle"},
        {54, "item-gems6"},      {62, "item-pass-jade"},   {63, "building-vault"}, {64, "item-acoin"},
        {50, "pass-medal-gold"}, {46, "item-gems2"},       {59, "sign-skin"},      {67, "item-chest3"},
        {69, "item-gift"},       {66, "item-pass-violet"}, {75, "item-gems3"},     {95, "item-crown"}};
    static constexpr const char* OTHERS[] = {"item-lamp",  "item-scroll", "artifact-1",     "item-heart", "item-mirror",
                                             "sign-guild", "item-dice",   "artifact-4",     "item-card2", "sign-skin",
                                             "item-stone", "item-chest",  "artifact-5",     "item-flask", "item-book2",
                                             "sign-rank",  "item-armour", "sign-adventure", "item-stone2"};
    const auto found = own.find(wanted.number);
    return found != own.end() ? found->second : OTHERS[wanted.among(std::size(OTHERS))];
}
}  // namespace

PICTURES(activityButtons, "activity") { return medal(signOf(wanted), wanted.number, density); }
PICTURES(timedEntries, "city_tips", "support_import") {
    return wanted.family == "city_tips" ? medal("sign-battle", 0, density) : medal("item-heart", 2, density);
}
PICTURES(activityHeads, "activity_head") { return headPicture(wanted.model(), density); }
PICTURES(activityHeroes, "activity_body") { return drawnPicture("look/herodraw_" + wanted.model(), density); }
