#include "platform/sdl/sure_end.h"

#include <SDL.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <thread>
#ifdef SDL_VIDEO_DRIVER_X11
#include <SDL_syswm.h>
#include <dlfcn.h>
#include <poll.h>
#endif

static volatile std::sig_atomic_t told = 0;
bool toldToEnd() { return told; }

#ifdef SDL_VIDEO_DRIVER_X11
[[noreturn]] static int displayIsGone(Display*) {
    fputs("The display is gone.\n", stderr);
    _exit(1);  // not `exit`, which destroys what other threads still use; everything important is already saved
}
#endif
void endSurely() {
    for (const int signal : {SIGINT, SIGTERM})
        std::signal(signal, [](int) {
            constexpr unsigned LONGEST = 5;  // seconds; by far enough for an orderly end
            told = 1;
            alarm(LONGEST);
        });
#ifdef SDL_VIDEO_DRIVER_X11
    if (void* const library = dlopen("libX11.so.6", RTLD_LAZY))  // the library that SDL has loaded
        if (void* const handle = dlsym(library, "XSetIOErrorHandler"))
            reinterpret_cast<decltype(&XSetIOErrorHandler)>(handle)(displayIsGone);
#endif
}

void endWithDisplay(SDL_Window* window) {
#ifdef SDL_VIDEO_DRIVER_X11
    SDL_SysWMinfo system;
    SDL_VERSION(&system.version);
    if (!SDL_GetWindowWMInfo(window, &system) || system.subsystem != SDL_SYSWM_X11) return;
    std::thread([display = pollfd{ConnectionNumber(system.info.x11.display), POLLRDHUP, 0}]() mutable {
        while (poll(&display, 1, -1) < 0) continue;
        displayIsGone(nullptr);
    }).detach();
#endif
}
