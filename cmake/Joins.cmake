# Lists in code that come from the folders, so nobody edits them.

# call_each(client_game game.h "add_each_feature()" add_tavern add_shop) gives the target the function that the header
# declares. It calls those in this order, with what it got itself.
function(call_each target header function)
    string(REGEX MATCH "\\(.*\\)" parameter ${function})
    string(REGEX MATCH "(all)?\\)$" arguments ${function})
    foreach(called ${ARGN})
        string(APPEND declarations "void ${called}${parameter};\n")
        string(APPEND calls "    ${called}(${arguments};\n")
    endforeach()
    string(REGEX MATCH "^[a-z_]+" name ${function})
    set(source ${CMAKE_BINARY_DIR}/units/${name}.cpp)
    file(CONFIGURE OUTPUT ${source} CONTENT "#include \"${header}\"\n\n${declarations}\nvoid ${function} {\n${calls}}\n")
    target_sources(${target} PRIVATE ${source})
endfunction()

# call_each_of(client_protocol … src/protocol/*.cpp "add_*_messages"): the same for add_bag_messages() of bag.cpp and its
# like.
function(call_each_of target header function files called)
    file(GLOB found CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR} ${CMAKE_SOURCE_DIR}/${files})
    string(REPLACE "*" "([a-z_]+)" pattern ${files})
    string(REPLACE "*" "\\1" called ${called})
    list(TRANSFORM found REPLACE ${pattern} ${called})
    call_each(${target} ${header} ${function} ${found})
endfunction()
