#include "frame/frame.h"
#include "kit/hero_view.h"
#include "tables/hero.h"

// A hero that nobody owns yet, from the tables. `heroData` is {HeroId, Star}, or {StarID, StarLevel} for the hero that
// a star-up from that star gives. Either may add `Level`, `skinid`, and `id`, the row of TAB_StarModel whose level and
// attributes are shown.
class UIHeroMessage : public UIBase {
    const Value data = _args["heroData"];

    void onInit() override {
        if (marlo()) return close();  // that edition has no such preview
        nodes["Text_base"].setText(g_getStrById(250 /*等阶*/));
        nodes["Text_advanced_des"].setText(g_getStrById(21 /*进阶属性*/));
        drawHero(nodes, view());
    }

    HeroView view() const {
        constexpr int64_t USUAL_LEVEL = 145;
        const bool isStep = data.has("StarID");
        HeroView view = isStep ? heroView(data["StarID"].toInt(), data["StarLevel"].toInt())
                               : heroView(data["HeroId"].toInt(), data["Star"].toInt());
        if (isStep) {
            view.star = view.lit = view.steps = data["StarLevel"].toInt() + 1;
            view.lv = 0;
        }
        if (const auto model = g_tab<TAB_StarModel>(data["id"].toInt())) {
            view.lv = model->Level;
            view.attributes = attributesOf(model->u_Attribute.pairs());
        }
        view.lv = data["Level"].toInt(view.lv);
        view.skinid = data["skinid"].toInt();
        view.skills = skillsAtHeroLevel(view.configid, view.lv ? view.lv : USUAL_LEVEL);
        return view;
    }
};
SAMPLE(UIHeroMessage, {{"heroData", {{"HeroId", 11512}, {"Star", 5}}}})
SCREEN(UIHeroMessage)
