# A folder below src is one library. New files are found by themselves, so nobody edits lists.

# The feature that a debugger shows whole; tools/debug names it.
set(DEBUGGED "" CACHE STRING "")
function(debug_if_wanted target)
    if(DEBUGGED AND target MATCHES "^(client|test)_${DEBUGGED}$")
        target_compile_options(${target} PRIVATE -O0 -g -fstandalone-debug)
    endif()
endfunction()

# client_folder(battle/sim USES tables): builds src/battle/sim as client_battle_sim. SPLIT and ALONE: see Units.cmake.
function(client_folder folder)
    cmake_parse_arguments(ARG "" "" "USES;SPLIT;ALONE" ${ARGN})
    string(REPLACE "/" "_" name "client_${folder}")
    add_library(${name})
    compile_in_units(${name} src/${folder} SPLIT ${ARG_SPLIT} ALONE ${ARG_ALONE})
    set_property(GLOBAL APPEND PROPERTY CLIENT_FOLDERS ${name})
    target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR}/src)
    use_folders(${name} PUBLIC ${ARG_USES})
    # Libraries from outside stay behind one file each; the folder says which in its own dependencies.cmake.
    include(${CMAKE_SOURCE_DIR}/src/${folder}/dependencies.cmake OPTIONAL)
    debug_if_wanted(${name})
endfunction()

# A folder of screens. It is part of the game, and tests/tavern holds its tests, which play the whole game.
function(client_feature folder)
    client_folder(${folder} ${ARGN})
    string(REPLACE "/" "_" name "client_${folder}")
    compile_quickly(${name})
    set_property(GLOBAL APPEND PROPERTY CLIENT_FEATURES ${name})
endfunction()

# client_tests(base USES base): builds tests/base/*.cpp as test_base and tells CTest of it. SHARES 3: long ones run in three
# parts, side by side.
function(client_tests folder)
    cmake_parse_arguments(ARG "" "SHARES" "USES;SPLIT;ALONE;WITHOUT" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${folder}/*.cpp)
    if(NOT sources)
        return()
    endif()
    set(name test_${folder})
    add_executable(${name})
    compile_in_units(${name} tests/${folder} SPLIT ${ARG_SPLIT} ALONE ${ARG_ALONE} WITHOUT ${ARG_WITHOUT})
    compile_quickly(${name})
    target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR}/tests)
    use_folders(${name} PRIVATE ${ARG_USES})
    debug_if_wanted(${name})
    target_link_libraries(${name} PRIVATE tests_main)
    add_dependencies(${name} content)
    if(NOT ARG_SHARES)
        add_whole_test(${folder} COMMAND ${name})
        return()
    endif()
    foreach(share RANGE 1 ${ARG_SHARES})
        math(EXPR index "${share} - 1")
        add_whole_test(${folder}_${share} COMMAND ${name}
            ENVIRONMENT GTEST_TOTAL_SHARDS=${ARG_SHARES} GTEST_SHARD_INDEX=${index})
    endforeach()
endfunction()

# add_whole_test(tavern COMMAND test_tavern): tells CTest, which runs it from the project's root. ./test -R tavern builds
# the command, where we make it, and what else the test NEEDS.
function(add_whole_test name)
    cmake_parse_arguments(ARG "" "" "COMMAND;NEEDS;ENVIRONMENT" ${ARGN})
    add_test(NAME ${name} COMMAND ${ARG_COMMAND} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
    set_tests_properties(${name} PROPERTIES TIMEOUT 3000 ENVIRONMENT "${ARG_ENVIRONMENT}")
    if(name MATCHES "_[0-9]+$")
        set_tests_properties(${name} PROPERTIES COST 100)  # part of a long program: they begin first, not one at the end
    endif()
    add_custom_target(for_${name})
    list(GET ARG_COMMAND 0 program)
    foreach(needed ${program} ${ARG_NEEDS})
        if(TARGET ${needed})
            add_dependencies(for_${name} ${needed})
        endif()
    endforeach()
endfunction()

function(use_folders target scope)
    foreach(used ${ARGN})
        string(REPLACE "/" "_" used "client_${used}")
        target_link_libraries(${target} ${scope} ${used})
    endforeach()
endfunction()
