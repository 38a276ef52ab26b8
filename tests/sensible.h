#pragma once
#include <set>

#include "practice/world.h"

// Simulates a sensible player who pays no money. He plays half an hour at noon and half an hour in the evening. He
// claims rewards, improves his five best heroes, plays the daily modes, and goes on with the campaign. He sends
// requests without a client, and each tap and battle takes time. The same seed gives the same game.
class SensiblePlayer {
public:
    struct Day {
        int64_t number = 0, level = 0, stage = 0, power = 0;
        int64_t lost = 0;                                    // campaign battles
        std::vector<std::pair<std::string, int64_t>> grown;  // what each feature has reached, by its name
    };

    explicit SensiblePlayer(uint64_t seed = 1, bool sparse = false);
    ~SensiblePlayer();
    Day playDay();
    practice::Role& role() { return *_world.clients().at(0)->role; }

    std::vector<std::string> wants();  // what the best heroes lack for their next stars, and what each instance needs

    std::vector<std::string> story;                            // each campaign battle of the first day
    std::map<int64_t, std::map<std::string, int64_t>> gained;  // in total, by item and by the request that brought it
    std::map<int64_t, int64_t> spent;

private:
    int64_t _now, _end = 0;
    practice::World _world;
    std::unique_ptr<GameLine> _line;
    std::vector<std::pair<uint32_t, std::string>> _heard;
    Day _today;
    std::string _asking;

    friend void account(const practice::Deed&);

    // The answer, or nothing when it was refused. A refused tap takes no time.
    template <class Answer, class Request>
    std::optional<Answer> ask(const Request&, int64_t seconds = 2);
    template <class Answer, class Request>
    int repeat(const Request&, int times = 100, int64_t seconds = 1);
    bool hasTime() const { return _now < _end; }
    void enter();
    void sit(int64_t seconds);

    void collect();
    void claim();
    void openItems();
    void summon();
    void arrange();
    bool isOfTheBest(const hero::Hero&);
    bool isKept(const hero::Hero& spare);
    bool isToRise(const hero::Hero& spare);
    void mergeStars();
    void useSpareHeroes();
    void train();
    bool wantsBook(int64_t book);
    void useEssence();
    void trainTheRest();
    void shop();
    bool climb();
    void daily();
    void guild();
    void arena();
    void instances();
    void towers();
    void trial();
    void missions();
    void island();
    std::vector<int64_t> _best;  // the five in the line-up
    std::vector<std::pair<std::string, int64_t>> measure();
};

template <class Answer, class Request>
std::optional<Answer> SensiblePlayer::ask(const Request& request, int64_t seconds) {
    _heard.clear();
    _asking = typeOf(&request).name;
    _line->send(uint32_t(typeOf(&request).id), encode(typeOf(&request), &request));
    size_t heard;
    do {  // the sparse game gives one answer at a time
        heard = _heard.size();
        _line->poll([this](uint32_t id, std::string_view body) { _heard.emplace_back(id, body); });
    } while (_heard.size() > heard);
    Answer answer{};
    for (const auto& [id, body] : _heard)
        if (int(id) == typeOf(&answer).id && decode(typeOf(&answer), body, &answer) && answer.returncode == 0) {
            _now += seconds;
            return std::move(answer);
        }
    return std::nullopt;
}

template <class Answer, class Request>
int SensiblePlayer::repeat(const Request& request, int times, int64_t seconds) {
    int done = 0;
    while (done < times && ask<Answer>(request, seconds)) done++;
    return done;
}
