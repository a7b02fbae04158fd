# Most of a compile goes to reading the same headers again, so the files of a directory are compiled as one unit.
#
# Which unit a file is in depends on nothing but its own place and name. So two private names that clash do so in the
# build of whoever wrote the second, and no later file can shift anything.

option(ONE_BY_ONE "Compile each file by itself, as editors like it" OFF)

# compile_in_units(TARGET FOLDER [SPLIT f m] [ALONE sockets] [WITHOUT main]) gives the target all .cpp files below the folder.
#   SPLIT:  a large folder's own files make several units; a new one begins at each of these letters
#   ALONE:  files that see a library from outside, whose macros must not reach their neighbours
function(compile_in_units target folder)
    cmake_parse_arguments(ARG "" "" "SPLIT;ALONE;WITHOUT" ${ARGN})
    file(GLOB_RECURSE files CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/${folder} ${CMAKE_SOURCE_DIR}/${folder}/*.cpp)
    set(units)
    foreach(file ${files})
        string(REGEX REPLACE "\\.cpp$" "" stem ${file})
        cmake_path(GET file PARENT_PATH unit)
        if(stem IN_LIST ARG_WITHOUT)
            continue()
        elseif(ONE_BY_ONE OR stem IN_LIST ARG_ALONE)
            target_sources(${target} PRIVATE ${CMAKE_SOURCE_DIR}/${folder}/${file})
            continue()
        elseif(unit STREQUAL "")
            set(unit a)
            foreach(letter ${ARG_SPLIT})
                if(stem STRGREATER_EQUAL letter)
                    set(unit ${letter})
                endif()
            endforeach()
        endif()
        list(APPEND units ${unit})
        string(APPEND lines_${unit} "#include \"${folder}/${file}\"\n")  # no path of this tree: ccache serves all trees
    endforeach()

    list(REMOVE_DUPLICATES units)
    foreach(unit ${units})
        set(source ${CMAKE_BINARY_DIR}/units/${folder}/${unit}.cpp)
        file(CONFIGURE OUTPUT ${source} CONTENT "${lines_${unit}}")
        target_sources(${target} PRIVATE ${source})
    endforeach()
    target_include_directories(${target} PRIVATE ${CMAKE_SOURCE_DIR})
    target_compile_options(${target} PRIVATE $<$<CXX_COMPILER_ID:GNU>:-Wno-subobject-linkage>)
endfunction()

# Screens and tests wait for the compiler far longer than they run: only a release optimises them.
function(compile_quickly target)
    target_compile_options(${target} PRIVATE $<$<CONFIG:Dev,Sanitize>:-O0>)
endfunction()
