find_package(CURL REQUIRED)
find_package(OpenSSL REQUIRED)
find_package(LibArchive REQUIRED)
find_package(SDL2 REQUIRED)
find_package(Threads REQUIRED)
target_link_libraries(client_device PRIVATE CURL::libcurl OpenSSL::Crypto LibArchive::LibArchive SDL2::SDL2 Threads::Threads)

option(FOR_PLAYERS "Build the client without what only its developers may use" OFF)
set_source_files_properties(${CMAKE_CURRENT_LIST_DIR}/platform.cpp PROPERTIES
    COMPILE_DEFINITIONS FOR_PLAYERS=$<BOOL:${FOR_PLAYERS}>)
