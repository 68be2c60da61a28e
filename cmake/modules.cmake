# One folder is one library with its own tests, so that a folder builds and tests by itself.

find_package(PkgConfig REQUIRED)
find_package(fmt REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)

find_program(CCACHE ccache)
if(CCACHE)
    # The precompiled header is shared by all folders; without the sloppiness ccache would refuse every file that uses
    # it. With the base folder, several build folders of one work tree share what they compile.
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env CCACHE_SLOPPINESS=pch_defines,time_macros
        CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 ${CCACHE})
endif()

# Programs are linked often, and lld takes a fraction of the time.
find_program(LLD ld.lld)
if(LLD)
    add_link_options(-fuse-ld=lld)
endif()

add_library(zelvane_flags INTERFACE)
target_include_directories(zelvane_flags INTERFACE ${CMAKE_SOURCE_DIR}/src)
# Battle numbers are single-precision products taken as written: fused operations would change their last digit.
target_compile_options(zelvane_flags INTERFACE
    -Wall -Wextra -Wno-unused-parameter -Wno-missing-field-initializers -Wdouble-promotion -ffp-contract=off -fpch-preprocess)
# GCC 12 sees overflows in joined texts that aren't there.
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU AND CMAKE_CXX_COMPILER_VERSION VERSION_LESS 13)
    target_compile_options(zelvane_flags INTERFACE -Wno-stringop-overflow -Wno-stringop-overread -Wno-restrict -Wno-array-bounds)
endif()
target_compile_definitions(zelvane_flags INTERFACE _REENTRANT)
if(ZELVANE_SANITIZE)
    target_compile_options(zelvane_flags INTERFACE -O1 -g1 -fsanitize=address,undefined -fno-sanitize-recover=undefined
        -fno-sanitize=vptr
        -fno-omit-frame-pointer)
    target_link_options(zelvane_flags INTERFACE -fsanitize=address,undefined)
endif()

# zelvane_module(name [LINK libraries…])
#   The library of the current folder; tests/<folder>/*.cpp become test_<name>, *_bench.cpp there bench_<name>.
function(zelvane_module name)
    cmake_parse_arguments(ARG "" "" "LINK" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp)
    # A folder below with a library of its own isn't part of this one.
    file(GLOB_RECURSE below RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} */CMakeLists.txt)
    foreach(list ${below})
        get_filename_component(folder ${list} DIRECTORY)
        if(folder)
            list(FILTER sources EXCLUDE REGEX "^${CMAKE_CURRENT_SOURCE_DIR}/${folder}/")
        endif()
    endforeach()
    # Object files, not an archive: types register themselves from files that nobody calls by name.
    add_library(${name} OBJECT ${sources})
    target_link_libraries(${name} PUBLIC zelvane_flags fmt::fmt ${ARG_LINK})
    if(name STREQUAL engine_base)
        target_precompile_headers(${name} PRIVATE ${CMAKE_SOURCE_DIR}/src/engine/base/std.h)
    else()
        target_precompile_headers(${name} REUSE_FROM engine_base)
    endif()
    set_property(GLOBAL APPEND PROPERTY ZELVANE_MODULES ${name})
    set_property(GLOBAL PROPERTY ZELVANE_LINKS_${name} ${ARG_LINK})

    file(RELATIVE_PATH folder ${CMAKE_SOURCE_DIR}/src ${CMAKE_CURRENT_SOURCE_DIR})
    string(REPLACE "../" "" folder ${folder})
    file(GLOB tests CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${folder}/*.cpp)
    set(benches ${tests})
    list(FILTER tests EXCLUDE REGEX "_bench\\.cpp$")
    list(FILTER benches INCLUDE REGEX "_bench\\.cpp$")
    if(tests)
        zelvane_program(test_${name} SOURCES ${tests} LINK ${name} GTest::gmock GTest::gtest_main)
        add_test(NAME ${name} COMMAND test_${name} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
        # Graphics drivers keep some memory to the end; LeakSanitizer can't tell that from ours once they are unloaded.
        set_tests_properties(${name} PROPERTIES ENVIRONMENT "ASAN_OPTIONS=detect_leaks=0")
    endif()
    if(benches)
        zelvane_program(bench_${name} SOURCES ${benches} LINK ${name} benchmark::benchmark_main)
        set_target_properties(bench_${name} PROPERTIES EXCLUDE_FROM_ALL ON)  # tests do without: ./bench builds them
        set_property(GLOBAL APPEND PROPERTY ZELVANE_BENCHES bench_${name})
    endif()
endfunction()

# All modules that the given ones stand on, and themselves.
function(zelvane_modules_below result)
    get_property(modules GLOBAL PROPERTY ZELVANE_MODULES)
    set(found "")
    set(open ${ARGN})
    while(open)
        list(POP_FRONT open next)
        if(next IN_LIST modules AND NOT next IN_LIST found)
            list(APPEND found ${next})
            get_property(below GLOBAL PROPERTY ZELVANE_LINKS_${next})
            list(APPEND open ${below})
        endif()
    endwhile()
    set(${result} ${found} PARENT_SCOPE)
endfunction()

# zelvane_program(name SOURCES files… LINK libraries…)
function(zelvane_program name)
    cmake_parse_arguments(ARG "" "" "SOURCES;LINK" ${ARGN})
    zelvane_modules_below(modules ${ARG_LINK})
    add_executable(${name} ${ARG_SOURCES})
    target_link_libraries(${name} PRIVATE zelvane_flags ${modules} ${ARG_LINK})
    target_precompile_headers(${name} REUSE_FROM engine_base)
endfunction()
