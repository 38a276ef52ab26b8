#include "cache/ItemCache.h"
#include "frame/frame.h"
#include "kit/hero_widgets.h"
#include "kit/icon.h"
#include "tables/hero.h"
#include "tables/skill.h"

namespace {
// Teaches `hero` a skill from a book, for its slot `index`. Books at hand come first, then those that suit it.
class UIMyHeroGift : public UIBase {
    enum Rank { Other, Suits, Held };

    struct Entry {
        const TAB_LearnSkill* row;
        Rank rank;
    };

    const HeroPtr hero = _args["hero"].to<hero::Hero>();
    const int64_t slot = _args["index"].toInt();
    const TAB_LearnSkill* chosen = &*g_tab<TAB_LearnSkill>(-1);

    void onInit() override {
        std::vector<Entry> entries;
        for (const TAB_LearnSkill& row : g_tabSrc<TAB_LearnSkill>())
            if (row.Lv == 1) entries.push_back({&row, rankOf(row)});
        std::stable_sort(entries.begin(), entries.end(), g_sort_table_max(&Entry::rank));
        if (!entries.empty()) chosen = entries[0].row;
        nodes["ListView_1"].fill(entries, [this](Node& cell, const Entry& entry) {
            drawSkillRow(cell, entry.row->SkillId);
            cell["Image_select"].setVisible(entry.row == chosen);
            cell["Image_special_lv"].setVisible(entry.rank != Other);
            cell["Text_special"].setText(entry.rank == Held ? "可学" : "推荐");
            cell["Image_special_lv"].setStyle(entry.rank == Held ? "hero.tag" : "hero.tag hero.tag.red");
            cell.onTap([this, entry] {
                chosen = entry.row;
                drawUI();
            });
        });
        nodes["Button_learn"].onTap([this] { learn(); });
        drawOn<item::MSG_ITEM_UPDATE_RESP>();
        drawUI();
    }

    static List::Pair bookOf(const TAB_LearnSkill& row) { return {row.u_NeedItem[0][0], row.u_NeedItem[0][1]}; }

    Rank rankOf(const TAB_LearnSkill& row) const {
        if (holds({bookOf(row)})) return Held;
        for (const int64_t profession : g_tab<TAB_Skill>(row.SkillId)->u_Rarity[2])
            if (profession == g_tab<TAB_Hero>(hero->configid)->HeroType) return Suits;
        return Other;
    }

    void drawUI() override {
        Node& list = nodes["ListView_1"];
        for (int i = 0; i < list.cells(); i++) list.redraw(i);
        drawSkillRow(nodes["Panel_chosen"], chosen->SkillId);
        drawCost(nodes["Panel_shards"], {bookOf(*chosen)});
        nodes["Text_book_name"].setText(g_tab<TAB_Item>(bookOf(*chosen).id)->s_Name);
    }

    void learn() {
        if (!holdsOr(Short::Offer, chosen->u_NeedItem.pairs())) return;
        const ItemPtr book = ItemCache->getItemInfoByConfigid(bookOf(*chosen).id);
        submit(hero::MSG_HERO_LEARN_SKILL_REQ{.heroid = hero->id, .index = slot, .itemid = book ? book->id : 0},
               [this, skill = chosen->SkillId] {
                   close();
                   announceSkill(skill);
               },
               {.alone = true});
    }
};
}  // namespace
SAMPLE(UIMyHeroGift, {{"hero", sampleHero()}, {"index", 1}})
SCREEN(UIMyHeroGift)
