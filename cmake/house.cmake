# How every folder is built: one static library a folder, tests beside it in tests/ under the same path.

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_POSITION_INDEPENDENT_CODE ON)
set(CMAKE_CXX_VISIBILITY_PRESET hidden)
set(CMAKE_VISIBILITY_INLINES_HIDDEN ON)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
if(NOT CMAKE_BUILD_TYPE)
    set(CMAKE_BUILD_TYPE RelWithDebInfo)
endif()
set(CMAKE_CXX_FLAGS_RELWITHDEBINFO "-O2 -g1")

# Warnings stop the build with the compiler of Debian 12. A newer one has others, which must keep nobody from building.
if(CMAKE_CXX_COMPILER_VERSION VERSION_LESS 13)
    set(strict -Werror)
endif()
add_compile_options(-Wall -Wextra ${strict} -Wno-missing-field-initializers -fexec-charset=CP1252 -fno-gnu-unique)

set(SANITIZE "" CACHE STRING "checkers to build with: address, thread or none")
if(SANITIZE STREQUAL "address")
    # A null pointer stops the program anyway; with its own checks, functions' addresses are no constants. And
    # the compiler suspects the standard library of uninitialised values.
    add_compile_options(-fsanitize=address,undefined -fno-sanitize=null,nonnull-attribute,returns-nonnull-attribute
        -fno-sanitize-recover=undefined -fno-omit-frame-pointer -Wno-maybe-uninitialized)
    add_compile_definitions(_GLIBCXX_ASSERTIONS)
    add_link_options(-fsanitize=address,undefined)
elseif(SANITIZE STREQUAL "thread")
    add_compile_options(-fsanitize=thread -Wno-maybe-uninitialized)
    add_link_options(-fsanitize=thread)
endif()

# The program folder, as a user gets it.
set(PROGRAM_FOLDER ${CMAKE_BINARY_DIR}/program)
# Its data comes together here first: what tools make, and what stands ready in data/. See house_data, house_ready.
set(MADE_FOLDER ${CMAKE_BINARY_DIR}/made)
set(READY_FOLDER ${CMAKE_BINARY_DIR}/ready)
set(CMAKE_BUILD_RPATH_USE_ORIGIN ON) # the linker would cut a path at a comma

find_package(GTest REQUIRED)
include(GoogleTest)

function(house_folders)
    foreach(folder ${ARGV})
        if(EXISTS ${CMAKE_SOURCE_DIR}/${folder}/CMakeLists.txt)
            add_subdirectory(${folder})
        endif()
        if(EXISTS ${CMAKE_SOURCE_DIR}/tests/${folder}/CMakeLists.txt)
            add_subdirectory(tests/${folder})
        endif()
    endforeach()
    add_subdirectory(tests/house)
    add_subdirectory(tests/trainer)
    add_custom_target(trainer)
    add_dependencies(trainer drive)
    house_trainer(${CMAKE_SOURCE_DIR})
endfunction()

# house_data(panels FILES...): files that are made below MADE_FOLDER and go from there into the program folder,
# unless the user has changed them in that one.
function(house_data name)
    add_custom_target(${name} ALL COMMAND deliver ${READY_FOLDER} ${MADE_FOLDER} ${PROGRAM_FOLDER}
        DEPENDS ${ARGN} VERBATIM)
endfunction()

# house_files(tables GLOB *.txt): the files of this folder that fit. Editors' locks and backups are none, nor is CMakeLists.txt.
function(house_files result kind)
    file(${kind} all RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} CONFIGURE_DEPENDS ${ARGN})
    set(files ${all})
    list(FILTER files EXCLUDE REGEX "(^|/)(CMakeLists[.]txt|[.#][^/]*|~[$][^/]*|[^/]*~|[^/]*[.](bak|orig|tmp))$")
    file(RELATIVE_PATH here ${CMAKE_SOURCE_DIR} ${CMAKE_CURRENT_SOURCE_DIR})
    foreach(file ${all})
        get_filename_component(name "${file}" NAME)
        if(name MATCHES "^#.*[^#]$")
            message("Left out ${here}/${file}: the build can't take a name that begins with '#'")
        endif()
    endforeach()
    set(${result} ${files} PARENT_SCOPE)
endfunction()

# house_ready(copies data/panels FILES...): files of this folder that go as they are into that one of the program
# folder. Where a tool makes one of the same name, these win; and above all those that stand in data/program.
function(house_ready result below)
    set(copies)
    foreach(file ${ARGN})
        if(NOT EXISTS ${CMAKE_CURRENT_SOURCE_DIR}/${file})
            continue() # a link that leads nowhere, or half of a name with a semicolon
        endif()
        set(first ${CMAKE_SOURCE_DIR}/data/program)
        if(EXISTS ${first}/${below}/${file} AND NOT first STREQUAL CMAKE_CURRENT_SOURCE_DIR)
            continue()
        endif()
        string(REPLACE "//" "/" copy ${READY_FOLDER}/${below}/${file})
        add_custom_command(OUTPUT ${copy} COMMAND ${CMAKE_COMMAND} -E copy ${CMAKE_CURRENT_SOURCE_DIR}/${file} ${copy}
            DEPENDS ${file} VERBATIM)
        list(APPEND copies ${copy})
    endforeach()
    set_property(GLOBAL APPEND PROPERTY READY_COPIES ${copies})
    set(${result} ${copies} PARENT_SCOPE)
endfunction()

# Copies of files that have been taken away since.
function(house_forget_ready)
    get_property(copies GLOBAL PROPERTY READY_COPIES)
    file(GLOB_RECURSE old ${READY_FOLDER}/*)
    list(REMOVE_ITEM old ${copies})
    if(old)
        file(REMOVE ${old})
    endif()
endfunction()

# house_path(fly PROGRAM_FOLDER path): a text for the sources with the path's own bytes, whatever letters it has.
function(house_path target name path)
    string(HEX "${path}" digits)
    string(REGEX REPLACE "(..)" "\\\\x\\1" bytes ${digits})
    target_compile_definitions(${target} PRIVATE ${name}="${bytes}")
endfunction()

# The target "trainer": all that the program folder needs, without tests and without tools that only show.
function(house_trainer folder)
    get_directory_property(targets DIRECTORY ${folder} BUILDSYSTEM_TARGETS)
    list(REMOVE_ITEM targets trainer)
    if(targets)
        add_dependencies(trainer ${targets})
    endif()
    get_directory_property(below DIRECTORY ${folder} SUBDIRECTORIES)
    foreach(next ${below})
        file(RELATIVE_PATH name ${CMAKE_SOURCE_DIR} ${next})
        if(NOT name MATCHES "^(tests|tools)")
            house_trainer(${next})
        endif()
    endforeach()
endfunction()

# house_library(navdb NEEDS components core): a static library of every source below this folder,
# standing on the libraries named. Includes are written from the tree's root: "kest/navdb/store.h".
function(house_library name)
    cmake_parse_arguments(PARSE_ARGV 1 ARG "" "" "NEEDS")
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp)
    add_library(${name} STATIC ${sources})
    target_link_libraries(${name} PUBLIC platform ${ARG_NEEDS})
    target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR})
endfunction()

# house_module(vlxgdi NEEDS ...): a library loaded by name, built as NAME.dll into the program folder.
function(house_module name)
    cmake_parse_arguments(PARSE_ARGV 1 ARG "" "" "NEEDS;SOURCES")
    if(NOT ARG_SOURCES)
        file(GLOB_RECURSE ARG_SOURCES CONFIGURE_DEPENDS *.cpp)
    endif()
    add_library(${name} MODULE ${ARG_SOURCES})
    set_target_properties(${name} PROPERTIES PREFIX "" SUFFIX ".dll"
        LIBRARY_OUTPUT_DIRECTORY ${PROGRAM_FOLDER} BUILD_RPATH "$ORIGIN" INSTALL_RPATH "$ORIGIN")
    target_link_libraries(${name} PRIVATE platform ${ARG_NEEDS})
    target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR})
endfunction()

# house_test(navdb NEEDS navdb): every test source below this folder, or below FOLDER in it, in one program,
# each test run by itself. Folders called "loaded" hold the sources of libraries that the tests load by name.
function(house_test name)
    cmake_parse_arguments(PARSE_ARGV 1 ARG "" "FOLDER" "NEEDS")
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/${ARG_FOLDER}/*.cpp)
    list(FILTER sources EXCLUDE REGEX "/loaded/")
    if(NOT sources)
        return()
    endif()
    add_executable(test_${name} ${sources} ${CMAKE_SOURCE_DIR}/tests/alone.cpp)
    target_include_directories(test_${name} PRIVATE ${CMAKE_SOURCE_DIR})
    target_compile_options(test_${name} PRIVATE -O0) # optimising the tests' own code only costs time
    house_path(test_${name} PROGRAM_FOLDER ${PROGRAM_FOLDER})
    house_path(test_${name} SOURCE_FOLDER ${CMAKE_SOURCE_DIR})
    house_path(test_${name} DRIVES_FOLDER ${CMAKE_BINARY_DIR}/drives)
    target_link_libraries(test_${name} PRIVATE ${ARG_NEEDS} platform GTest::gtest_main)
    # The leak checker guesses where loaded libraries keep their threads' data, and crashes when it guesses wrong.
    set(environment "ASAN_OPTIONS=intercept_tls_get_addr=0"
        "LSAN_OPTIONS=suppressions=${CMAKE_SOURCE_DIR}/cmake/leaks.txt:print_suppressions=0"
        "TSAN_OPTIONS=suppressions=${CMAKE_SOURCE_DIR}/cmake/races.txt")
    string(REPLACE ";" "\\\\\\\\\\\\\\;" environment "${environment}") # unfolded three times on its way
    set(seconds 120)
    if(SANITIZE)
        set(seconds 900) # the checkers make a flight many times slower
    endif()
    gtest_discover_tests(test_${name} TEST_PREFIX "${name}." DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60
        PROPERTIES TIMEOUT ${seconds} ENVIRONMENT "${environment}")
endfunction()
