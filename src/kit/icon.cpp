#include "kit/icon.h"

#include <algorithm>

#include "cache/ActivityCache.h"
#include "cache/CardCache.h"
#include "cache/ResonanceCache.h"
#include "cache/player.h"
#include "frame/dlg_manager.h"
#include "frame/state.h"
#include "frame/texts.h"
#include "frame/widgets.h"
#include "kit/camp_strip.h"
#include "kit/effect.h"
#include "platform/widgets/theme.h"
#include "proto/hero.h"
#include "tables/collection.h"
#include "tables/common.h"
#include "tables/local_data.h"
#include "tables/monster.h"
#include "tables/quality.h"
#include "tables/treasure.h"

namespace {
// A screen has dozens of icons, so an icon gets only the widgets that it shows, from a layout that has them all. The
// widgets below the effects and texts are cached as one picture.
Node& part(Node& icon, std::string_view name) {
    if (Node* known = icon.find(name)) return *known;
    constexpr int EFFECTS = 10;
    auto made = widgetFrom("res/ccs/Item.csb", name);
    made->embedded = false;
    const int z = made->z();
    return (z < EFFECTS ? *icon.children[0] : icon).add(std::move(made), z);
}

// The skin's part in the name of a picture.
std::string_view skinned(int64_t skinid) { return skinid > 0 ? g_tab<TAB_Skin>(skinid)->s_ModelId : ""; }

class Icon {
public:
    Icon(int64_t configid, const IconOf& of) : _id(configid), _of(of) {
        _icon->setSize(120, 120);
        _icon->name = "Panel_root";
        _icon->embedded = true;
        _icon->add(std::make_unique<Node>()).setFill().setStill();
    }

    std::unique_ptr<Node> make() {
        const auto item = g_tab<TAB_Item>(_id);
        const auto monster = _of.row ? RowOf<TAB_Monster>(_of.row) : g_tab<TAB_Monster>(_id);
        if (!_of.picture.empty()) {
            frame(1);
            add("Image_icon").setPicture(_of.picture);
            marks();
        } else if (!item && !monster) {
            if (_id > 0) report({"item ", _id, " has no row in TAB_Item"});
            frame(1);
        } else if (_of.row || _of.monster || !item)
            drawMonster(*monster);
        else if (item->ItemType == IT_HERO_ITEM)
            drawHero(item->HeroID);
        else if (item->ItemType == IT_STAND_IN)
            drawStandIn(*item);
        else
            drawItem(*item);
        return std::move(_icon);
    }

private:
    const int64_t _id;
    const IconOf& _of;
    std::unique_ptr<Node> _icon = std::make_unique<Node>();

    Node& add(std::string_view name) { return part(*_icon, name); }

    void frame(int64_t quality) {
        quality = _of.quality ? _of.quality : std::max<int64_t>(1, quality);
        add("Image_bg").setPicture({"quality_bg_", quality, ".png"});
    }

    void picture(const char* folder, int64_t icon, std::string_view skin = "") {
        add("Image_icon").setPicture({"res/icon/", folder, icon, skin, ".png"});
    }

    void head(int64_t icon, std::string_view skin = "") { picture("HeroHead/herohead_", icon, skin); }

    void camp(int64_t race) {
        if (race >= 1 && race <= 6) add("Image_race_type").setPicture(campMark(race));
    }

    void stars(int64_t star) {
        if (star <= 0) return;
        add("Panel_foot");
        g_setStar(add("Panel_star"), star);
    }

    void count(const Words& words) {
        Node& text = add(_icon->find("Panel_star") ? "Text_num_raised" : "Text_num").setText(words);
        text.name = "Text_num";
    }

    // --- heroes and monsters ---
    void drawHero(int64_t hero) {
        const TAB_Hero& row = *g_tab<TAB_Hero>(hero);
        const TAB_StarModel& look = *getHeroBaseInfo(hero, _of.star.value_or(0));
        fighter(look.Quality ? look.Quality : row.Quality, look.Icon, _of.skinid, row.HeroRace);
    }

    void drawMonster(const TAB_Monster& row) {
        const auto look = getHeroBaseInfo(_id, _of.star.value_or(0));  // some monsters have a hero's id
        fighter(look ? look->Quality : row.Quality, look ? look->Icon : row.Icon,
                _of.skinid > 0 ? _of.skinid : row.SkinId, row.HeroRace);
    }

    void drawStandIn(const TAB_Item& item) {
        frame(item.Quality);
        picture("Item/item_", item.Icon);
        camp(item.HeroRace ? item.HeroRace : 6);
        marks();
    }

    void fighter(int64_t quality, int64_t icon, int64_t skinid, int64_t race) {
        frame(quality);
        head(icon, skinned(skinid));
        camp(race);
        marks();
        if (_of.id && ResonanceCache->isResonateHero(_of.id)) add("Text_lv").setColor({0x7F, 0xD0, 0xFF});
    }

    void marks() {
        stars(_of.star.value_or(0));
        constexpr int64_t SHINING = 13;  // stars; a veteran has dozens of heroes with ten
        if (_of.star.value_or(0) >= SHINING) loopEffect(add("eff_panel"), HERO_LIGHTS, "animation_1");
        if (_of.lv > 0) add("Text_lv").setText(_of.lv);
        if (_of.count.value_or(0) > 0) count(g_getBigNumString(*_of.count));
        if (_of.haveNum)
            add("Text_god_equip_quality").setText(g_getStrById(1264 /*%s/%s*/, {*_of.haveNum, _of.needNum}));
        if (_of.reliefer || reinforces()) add("Image_help_player");
    }

    bool reinforces() const {
        if (!_of.id || _of.linetype < 0) return false;
        const auto& all = g_player.lineups;
        return std::any_of(all.begin(), all.end(), [&](const lineup::Lineup& one) {
            return one.relieferid == _of.id && (_of.linetype == 0 || one.lineuptype == _of.linetype);
        });
    }

    // --- things ---
    void drawItem(const TAB_Item& item) {
        frame(item.Quality);
        if (item.ItemType == IT_DISPLAY && item.ButtonType == BT_PLAIN && item.Star) return drawTreasure(item);
        if (item.ButtonType != BT_TREASURE) glow(item);
        switch (item.ButtonType) {
            case BT_EQUIP:
                picture("Item/item_", item.Icon);
                stars(_of.star.value_or(item.Star));
                amount(true);
                if (_of.soulLv >= 0) add("Text_soul_lv").setText(g_getStrById(1319 /*魂%s级*/, {_of.soulLv}));
                break;
            case BT_FRAGMENT:
                add("Image_piece");
                pieceOf(item);
                add("Image_race_type").setPicture({"res/icon/Race/race_", pieceCamp(item.HeroRace), ".png"});
                stars(item.Star);
                amount(true);
                break;
            case BT_RUNE:
                picture("Item/item_", item.Icon);
                amount(true);
                break;
            case BT_HERO:
                break;
            case BT_TREASURE:
                drawTreasure(item);
                break;
            default:
                drawPlain(item);
        }
    }

    void amount(bool zeroToo) {
        if (_of.most)
            count({g_getBigNumString(_of.count.value_or(0)), "/", g_getBigNumString(_of.most)});
        else
            count(_of.count && (zeroToo || *_of.count) ? g_getBigNumString(*_of.count) : "");
    }

    void glow(const TAB_Item& item) {
        if (item.ItemEffect && item.Quality >= ORANGE_QUALITY)
            loopEffect(add("eff_panel"), 18, item.Quality == ORANGE_QUALITY ? "animation_2" : "animation_1");
    }

    // A fragment looks like what it becomes.
    void pieceOf(const TAB_Item& item) {
        if (item.ItemType == IT_HERO_FRAGMENT)
            head(item.Icon);
        else
            picture("Item/item_",
                    item.ItemType == IT_DRAWN_FRAGMENT ? item.Icon : g_tab<TAB_Item>(item.u_ComposeID[0])->Icon);
    }

    static int64_t pieceCamp(int64_t race) { return race == 0 ? 6 : race < 6 ? race : 25; }  // as pictures number them

    void drawTreasure(const TAB_Item& item) {
        const auto treasure = g_tab<TAB_Treasure>(item.id);
        picture("Item/item_", item.Icon);
        if (_of.uiFrom) add("Image_bg").setPicture({"ui_myhero_", 99 + item.Quality, ".png"});
        if (treasure && treasure->Grade) add("Image_tre_rate").setPicture({"common_", 357 + treasure->Grade, ".png"});
        stars(treasure ? treasure->Star : item.Star);
    }

    void drawPlain(const TAB_Item& item) {
        const int64_t family = familyOf(item);
        const bool inBag = g_manager && g_manager->find("UIBag");
        if (family == FRAGMENT_FAMILY) {
            add("Image_piece");
            pieceOf(item);
            camp(item.HeroRace);
        } else if (family == SKIN_FAMILY && item.u_SkinID.size()) {
            const TAB_Skin& skin = *g_tab<TAB_Skin>(item.u_SkinID[0]);
            head(getHeroBaseInfo(skin.HeroId)->Icon, skin.s_ModelId);
            add("Image_skin");
        } else {
            picture("Item/item_", item.Icon);
            if (family == SKIN_FAMILY) add("Image_piece");
        }
        if (item.ItemType == IT_CARD && !_of.quality) frame(cardQuality(item));
        if (item.ItemType == IT_BADGE && ActivityCache->getActAvailability(activities::InvasionFestival, 1))
            add("Image_limitup");
        if (inBag && family == PACK_FAMILY) add("Image_use");
        amount(false);
    }

    // A card's frame depends on the grade of the player's own card. If he has none, the lowest grade counts.
    static int64_t cardQuality(const TAB_Item& item) {
        const int64_t grade = CardCache->getCard(item.TotemID).grade;
        for (const TAB_TotemGrade& row : g_tabSrc<TAB_TotemGrade>())
            if (row.Type == item.TotemID && row.Grade == grade) return row.Quality;
        return item.Quality;
    }
};

const char* nameOf(Mark mark) {
    static constexpr const char* NAMES[] = {"Image_selected", "Image_line",  "Image_lock_0",    "Image_dead",
                                            "Image_use",      "Image_get",   "Image_help",      "Image_help_player",
                                            "Text_double",    "Image_floor", "Image_bg",        "Text_num",
                                            "Text_lv",        "Panel_star",  "Image_race_type", "eff_panel"};
    return NAMES[size_t(mark)];
}
}  // namespace

std::unique_ptr<Node> itemIcon(int64_t configid, const IconOf& of) { return Icon(configid, of).make(); }

std::unique_ptr<Node> itemIcon(int64_t configid, int64_t count) {
    IconOf of;
    of.count = count;
    return itemIcon(configid, of);
}

std::unique_ptr<Node> itemIcon(const item::Award& award) {
    IconOf of;
    of.count = award.count;
    if (award.star >= 0) of.star = award.star;
    of.lv = award.lv;
    return itemIcon(award.configid, of);
}

std::unique_ptr<Node> heroIcon(const hero::Hero& hero, IconOf of) {
    of.id = hero.id;
    of.lv = hero.lv;
    of.star = hero.star;
    of.skinid = hero.skinid;
    return itemIcon(hero.configid, of);
}

void showIcon(Node& slot, std::unique_ptr<Node> icon) {
    const float own = slot.arrangement().width, wide = own > 0 ? own : slot.size().width;
    const float scale = wide > 0 ? wide / 120 : 1;
    constexpr float SMALLEST = 17;  // font size on the stage
    for (auto& mark : icon->children)
        if (mark->kind == Node::Kind::Text && mark->look().font.size * scale < SMALLEST)
            mark->setFontSize(SMALLEST / scale);
    slot.show(std::move(icon)).setAnchor(.5f, .5f).setScale(scale);
}

void setMark(Node& holder, Mark mark, bool on) {
    Node* const icon = holder.find("Panel_root");
    if (!icon) return;
    if (Node* known = icon->find(nameOf(mark)))
        known->setVisible(on);
    else if (on && mark < Mark::Frame)
        part(*icon, nameOf(mark));
}

bool hasMark(Node& holder, Mark mark) {
    Node* const icon = holder.find("Panel_root");
    const Node* const known = icon ? icon->find(nameOf(mark)) : nullptr;
    return known && known->visible();
}

void setIconGrey(Node& holder, bool on) {
    if (Node* const icon = holder.find("Panel_root"))
        for (const char* name : {"Image_icon", "Image_bg", "Image_floor"})
            if (Node* known = icon->find(name)) known->setGrey(on);
}
