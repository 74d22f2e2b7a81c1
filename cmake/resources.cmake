# bind_resources(launcher launcher.res): strings, pictures, dialogs and data of a readable script, put into a program
# or a library loaded by name. tools/rescomp/script.h tells how the script is written.
function(bind_resources target script)
    get_target_property(type ${target} TYPE)
    if(type STREQUAL "STATIC_LIBRARY")
        message(FATAL_ERROR "${target}: bind resources to the program or library that the static one ends up in")
    endif()
    get_filename_component(script ${script} ABSOLUTE)
    set(source ${CMAKE_CURRENT_BINARY_DIR}/${target}.resources.cpp)
    add_custom_command(OUTPUT ${source} COMMAND rescomp ${script} ${source} DEPENDS rescomp ${script}
        DEPFILE ${source}.d VERBATIM)
    target_sources(${target} PRIVATE ${source})
endfunction()
