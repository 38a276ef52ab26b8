#include "platform/sdl/window.h"

#include <SDL.h>

#include "platform/words.h"

static SDL_Window* openWindow(const char* title, int width, int height, uint32_t flags) {
    SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, 0);
    SDL_Window* window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                          flags | SDL_WINDOW_OPENGL);
    if (window && SDL_GL_CreateContext(window)) return window;
    report({"nothing can be drawn: ", SDL_GetError()});
    return nullptr;
}

void needContext() {
    if (SDL_GL_GetCurrentContext()) return;
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO)) return report({"nothing can be drawn: ", SDL_GetError()});
    openWindow("", 16, 16, 0);
}
