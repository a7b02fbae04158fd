# Each library from outside is included by few .cpp files: SDL and GL by stage, window, gl_canvas and texture, FreeType by
# font, the mixer by audio.
pkg_check_modules(ENGINE REQUIRED IMPORTED_TARGET sdl2 SDL2_image SDL2_mixer libpng freetype2 fontconfig glesv2)
target_link_libraries(client_engine PRIVATE PkgConfig::ENGINE)
