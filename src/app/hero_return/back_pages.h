#pragma once
#include "cache/hero_return.h"
#include "cache/roster.h"
#include "kit/camp_strip.h"
#include "kit/cost.h"
#include "kit/host_screen.h"
#include "kit/returns_popup.h"

// What the three pages of UIBackOff have in common. Roles of a page: "coin" and "balance" (its currency and how many
// the player holds), "buy", "price" (which contains "cost"), and "free", "bonus" and "left" if runs can be free.
class BackPage {
public:
    int64_t currency() const { return way == WayBack::Return ? RETURN_TOKEN : CONVERSION_TOKEN; }
    int64_t freeRuns() const { return freeRunsLeft(freeRule()); }

protected:
    BackPage(HostScreen& screen, Node& panel, WayBack way);

    HostScreen& screen;
    Node& nodes;
    const WayBack way;

    Rule* freeRule() const;  // null while the activity is closed
    bool isFree() const { return freeRuns() > 0; }
    void countRun() const;
    void drawPayment(const Cost&) const;
    void openChooser(const Value& more) const;
    void openConfirmation(const HeroPtr&, const Awards& returns, Fn confirmed) const;

    static Cost priceOf(const List& u_Cost);
    static Awards previewed(const hero::MSG_HERO_BEREBORN_PREVIEW_RESP&);
    static void showHero(Node& slot, const hero::Hero&);  // in the skin that the player has for this hero
    static void showFigure(Node& stand, int64_t configid, int64_t star);

private:
    static constexpr int64_t RETURN_TOKEN = 1020, CONVERSION_TOKEN = 1021;
};

// A hero of 7 to 9 stars comes back as copies of itself and items.
class ReturnPage : public BackPage {
public:
    ReturnPage(HostScreen&, Node& panel, Node& effects);
    void setReturnHero(HeroPtr);
    const HeroPtr& hero() const { return _returnHero; }
    void draw();

private:
    Node& _effects;
    HeroPtr _returnHero;
    int64_t _leaving = 0;  // id of the hero that is being returned, until the answer

    void heroreturn();
    void heroReturnEff();
    void drawReturns();
    void rest();
};

// A hero of 10 to 13 stars becomes the kind of its material.
class ConversionPage : public BackPage {
public:
    ConversionPage(HostScreen&, Node& panel);
    void changeRace(int64_t camp);
    void selectCostHero(std::vector<HeroPtr>);
    const HeroPtr& hero() const { return _target; }
    void draw();

private:
    CampStrip _camps;
    std::vector<HeroPtr> _candidates, _costHero;
    HeroPtr _target;

    void drawCandidate(Node& cell, const HeroPtr&);
    void setExchangeHero(const HeroPtr&);
    void chooseMaterial();
    void convert();
    void sendConversion();
};

// A hero of 10 to 13 stars falls back to a lower star.
class FallbackPage : public BackPage {
public:
    FallbackPage(HostScreen&, Node& panel);
    void setSpace(HeroPtr);
    const HeroPtr& hero() const { return _spaceHero; }
    void draw();

private:
    HeroPtr _spaceHero;
    Awards _returnHeromat;  // preview for _spaceHero; empty until it is answered

    void drawHero();
    void setSpaceList();
    void fallback();
    void fallBack();
};
