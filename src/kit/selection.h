#pragma once
#include <algorithm>
#include <cstdint>
#include <functional>
#include <vector>

// The ids that the player has ticked in a list, in the order of ticking. It draws nothing. To let him choose one cell
// use kit/choice.h, which also marks it.
class Selection {
public:
    enum class Result : uint8_t { Added, Removed, Moved, Full, OtherKind };

    // With `kind`, all ticked ids must be of the same kind. With a limit of 1, the next id replaces the first.
    explicit Selection(size_t limit, std::function<int64_t(int64_t id)> kind = nullptr)
        : _limit(limit), _kind(std::move(kind)) {}

    Result toggle(int64_t id) {
        if (const auto known = std::find(_ids.begin(), _ids.end(), id); known != _ids.end()) {
            _ids.erase(known);
            return Result::Removed;
        }
        if (_limit == 1 && full()) {
            _ids = {id};
            return Result::Moved;
        }
        if (_kind && !_ids.empty() && _kind(id) != _kind(_ids[0])) return Result::OtherKind;
        if (full()) return Result::Full;
        _ids.push_back(id);
        return Result::Added;
    }

    bool has(int64_t id) const { return std::find(_ids.begin(), _ids.end(), id) != _ids.end(); }
    bool full() const { return _ids.size() >= _limit; }
    const std::vector<int64_t>& ids() const { return _ids; }
    void clear() { _ids.clear(); }

private:
    const size_t _limit;
    const std::function<int64_t(int64_t)> _kind;
    std::vector<int64_t> _ids;
};
