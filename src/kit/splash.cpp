#include "kit/splash.h"

#include "kit/celebrate.h"
#include "kit/effect.h"

void Splash::closeUI() {
    if (!isOpen()) return;
    close();
    after();
}

void Splash::celebrate(const char* holder, int64_t effect, std::string_view clip) {
    ::celebrate(nodes);
    holdEffect(nodes[holder], effect, clip);
}
