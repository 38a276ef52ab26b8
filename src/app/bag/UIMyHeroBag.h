#pragma once
#include "kit/camp_strip.h"
#include "kit/host_screen.h"

// The roster as its pages see it.
class Roster : public HostScreen {
public:
    enum Page : int64_t { Heroes = 1, Book, Hallows };

    virtual int64_t page() const = 0;
    virtual int64_t camp(Page) const = 0;  // each page keeps its own
    virtual void selectCamp(int64_t) = 0;  // of the open page, as if it had been tapped
    virtual CampStrip& campStrip() = 0;    // its dots are taken off whenever another page opens
};

// A page of the roster, in a file and a layout of its own. It is made when its tab is first opened; its layout fills
// the sheet below the camps.
//     class BookPage : public RosterPage { using RosterPage::RosterPage; void draw(int64_t camp) override { … } };
//     ROSTER_PAGE(BookPage, Roster::Book, "RosterBook")
class RosterPage {
public:
    RosterPage(Roster& roster, Node& layout) : roster(roster), nodes(layout) {}
    virtual ~RosterPage() = default;

    virtual void draw(int64_t camp) = 0;                    // also called by the roster's drawUI()
    virtual void reset() {}                                 // before the page or another camp is shown
    virtual void setData(const Value&) {}                   // gets the roster's data while this page is open
    virtual Node* cellFor(int64_t key) { return nullptr; }  // for the guides

protected:
    Roster& roster;
    Node& nodes;
};

struct RosterPageClass {
    using Make = RosterPage* (*)(Roster&, Node& layout);
    RosterPageClass(Roster::Page, const char* layout, Make);
};

#define ROSTER_PAGE(Class, page, layout)            \
    static const RosterPageClass rosterPage##Class( \
        page, layout, [](Roster& roster, Node& nodes) -> RosterPage* { return new Class(roster, nodes); });
