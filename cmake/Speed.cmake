# Building fast, and the same way for everybody.

if(NOT CMAKE_BUILD_TYPE)
    set(CMAKE_BUILD_TYPE Dev)
endif()
set(CMAKE_CXX_FLAGS_DEV "-O0 -g")
set(CMAKE_CXX_FLAGS_RELEASE "-O2 -g1")
set(CMAKE_CXX_FLAGS_SANITIZE
    "-O1 -g1 -fsanitize=address,undefined -fno-sanitize=null,alignment,vptr,function,object-size -fno-sanitize-recover=all -fno-omit-frame-pointer")
set(CMAKE_CXX_FLAGS_FUZZ "-O1 -g1 -fsanitize=fuzzer-no-link,address,undefined -fno-sanitize-recover=all")

# Many test programs hold the whole game. With sanitizers, or all that a debugger wants, each would take more than 200 MB
# with a copy of its own.
if(CMAKE_BUILD_TYPE MATCHES "Sanitize|Dev")
    set(BUILD_SHARED_LIBS ON)
endif()

add_compile_options(-ffp-contract=off)  # a battle goes the same way on every processor
add_compile_options(-Wall -Wextra -Wno-missing-field-initializers -fdiagnostics-color=auto)
# Neither is a fault of ours: a capture that only one branch of a template needs, and the standard library warning of itself.
add_compile_options(-Wno-unused-lambda-capture -Wno-deprecated-declarations)

# Work trees of one repository share their compiles: ccache sees paths relative to the tree, and no build folder.
find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER
        env GLIBC_TUNABLES=glibc.malloc.hugetlb=1  # large pages save the compiler a tenth
        CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 ${CCACHE})
endif()

find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()
