#pragma once
#include <functional>
#include <map>

#include "battle/battle_view.h"

// A battle as text, one line for everything that a screen would show.
class BattleLog : public BattleView {
public:
    explicit BattleLog(std::function<void(const std::string&)> line) : _line(std::move(line)) {}

    void round(int64_t) override;
    void appears(const Fighter&) override;
    void enters(const Fighter&, double) override;
    void animates(const Fighter&) override;
    void moves(const Fighter&) override;
    void changes(const Fighter&) override;
    void hit(const Fighter&, const battle::Target&, int64_t, const Share&, int64_t) override;
    void gains(const Fighter&, const battle::Buffer&, int) override;
    void dodges(const Fighter&, int, double, double) override;
    void effect(const BattleEffect&) override;
    void shot(const BattleShot&) override;
    void sound(BattleSound, int64_t) override;
    void caption(const Fighter&, const battle::Action&) override;
    void portrait(const Fighter&) override;
    void camera(int64_t, int, int) override;
    void darkens(bool) override;
    void shakes(int64_t, int) override;
    void combo(int64_t, int64_t, int64_t) override;
    void begins(const BattlePosition&, const battle::Action&) override;
    void over() override;

private:
    std::function<void(const std::string&)> _line;
    std::map<const Fighter*, std::string> _bodies;
    void say(const Words& line) { _line(line.text); }
};
