#pragma once
#include <cstddef>
#include <memory>
#include <optional>
#include <vector>

#include "platform/words.h"

// A tap is meant for what the player saw when he decided on it. Since then that tap, or an answer, may have opened a
// window, closed one, moved a button or given it a price. So whatever is new takes no taps until it could be seen.
// Where he taps on without a pause, a page that has opened is heard once it has been there for long; what agrees or
// has changed in place of what he tapped waits until he pauses, or much longer, and what pays until he pauses. Heard at
// once are those who know their way: who taps one screen after the other away, who taps on a page that he has opened,
// and who returns to what he has tapped before.
class UnderFinger {
public:
    static constexpr double SEEN = .3;  // seconds until the player knows what lies there
    static constexpr double READ = .6;  // and what it says, or what it costs

    struct Widget {
        std::weak_ptr<char> screen;  // ends with it
        size_t names = 0;            // of it, what is around it and what it says: one that is drawn anew is the same
        bool closes = false;         // a tap there closes the screen
        bool ofWindow = false;       // beside its lists: it may agree to something, or give it up
        double opened = 0;           // when the screen has, or was shown again
        bool stops = false;          // what goes on and pays by itself
    };
    explicit UnderFinger(std::function<Widget(Point)> at) : _at(std::move(at)) {}
    void look(double now);                    // once a frame, when everything has its place
    bool takesTap(Point finger, double now);  // asked when a touch begins
    bool endsTap(double now);                 // and when the finger is lifted: no screen has opened there meanwhile
    void moved(Point finger);                 // what is dragged lies elsewhere
    // How the last touch came after those before it, there:
    bool isSecond() const { return _taps == 2; }    // of a double tap; whoever taps on means each one
    bool isHasty() const { return _hasty; }         // too soon to have looked at what the one before has done
    bool isBlind() const { return _blind; }         // or he hasn't paused since something else came there
    bool knowsPrice(int64_t diamonds, double now);  // as he has just paid it, or he has paused
    void spendsNoDiamonds(double now);              // for what he taps
    bool beginsToSpend(double now);                 // there, where it cost none until just now: he is told first
    bool isLost();                                  // one more that paid nothing: so many that he wants to know why
    bool isCalm(Point finger, double now) const;    // for tests: one there would now be taken, and may pay

private:
    static constexpr Point NOWHERE{-1000, -1000};
    const std::function<Widget(Point)> _at;
    struct Tapped {
        Point place = NOWHERE;
        Widget widget;                 // that lay there
        double known = 0;              // since when, if it came while he tapped on
        std::optional<int64_t> price;  // in diamonds, that he has paid for it; 0: with something else
        bool covered = false;          // by another screen, on which he has paused since
        size_t says = 0;               // the names of what lies there now
        double changed = 0;            // since when
    };
    std::vector<Tapped> _run;  // since he has paused with that before him
    Tapped _before;            // the last that closed nothing
    Point _place = NOWHERE;    // of the last tap
    bool _closed = false;      // the screen, by that
    bool _closes = false;      // and any, since he has paused
    Widget _there;             // lies there now
    double _since = 0;         // since when
    double _touched = 0;       // when the last touch came
    double _last = 0;          // and the last that was not refused elsewhere: it has opened nothing
    double _began = 0;         // when the first one came of those in haste
    double _looked = 0;        // when the first one came there after a pause
    bool _hasty = false, _blind = false;
    struct {
        Widget there;
        Point place = NOWHERE;
        double taken = 0, told = 0;
    } _cheap;       // what has last cost him no diamonds, and when he was told what it costs now
    int _lost = 0;  // taps since he has paused
    int _taps = 0;  // in a row, each as soon after the other as in a double tap

    bool isBack(Point finger) const;  // where he was before he has tapped a window away
    bool tapsOn(Point finger, double now) const;
    bool isNew(Point finger) const;              // it has come to lie there since he has looked
    void rest(const Widget& there, double now);  // he has paused with that before him
    Tapped& tapped(const Widget&, Point finger, double now);
    bool isMeant(const Widget&, Point finger, double now) const;
};
