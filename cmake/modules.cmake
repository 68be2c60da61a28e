# One folder is one library with its own tests, so that a folder builds and tests by itself.

find_package(PkgConfig REQUIRED)
find_package(fmt REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)

option(ZELVANE_BATCHES "Compile a folder's files several at once: half the work for a whole build, more for one change" OFF)

# Whole builds are mostly made once, and take a tenth less without it.
find_program(CCACHE ccache)
if(CCACHE AND NOT ZELVANE_BATCHES)
    # The precompiled header is shared by all folders; without the sloppiness ccache would refuse every file that uses
    # it. With the base folder, several build folders of one work tree share what they compile. What the compiler tells of
    # the files that it read is enough to know them again, and the sums of files are kept: else that header's 75 MB would
    # be read for each one.
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_DEPEND=1
        CCACHE_INODECACHE=1 CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 ${CCACHE})
endif()

# Programs are linked often, and lld takes a fraction of the time. Only the compiler knows whether it finds one.
include(CheckLinkerFlag)
check_linker_flag(CXX -fuse-ld=lld ZELVANE_LLD)
if(ZELVANE_LLD)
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
# Clang sees what the standard library itself still uses.
if(CMAKE_CXX_COMPILER_ID STREQUAL Clang)
    target_compile_options(zelvane_flags INTERFACE -Wno-deprecated-declarations)
endif()
if(CMAKE_BUILD_TYPE STREQUAL Release)
    # Whoever plays can't do anything about a warning.
    target_compile_options(zelvane_flags INTERFACE -w)
    # Nor should they wait for a whole build after each update of the system: until its next release nothing of ours
    # depends on what changes there. The precompiled header must not pass for one of the system's, or its own changes
    # would go unseen.
    string(REPLACE "-MD " "-MMD " CMAKE_DEPFILE_FLAGS_CXX "${CMAKE_DEPFILE_FLAGS_CXX}")
    set(CMAKE_PCH_PROLOGUE "")
endif()
# Some libraries ask for it, and whoever shares the precompiled header has to ask for the same.
target_compile_options(zelvane_flags INTERFACE -pthread)
if(ZELVANE_SANITIZE)
    target_compile_definitions(zelvane_flags INTERFACE ZELVANE_SANITIZE)
    # Without optimization everything compiles in less than half the time, and walks are hardly slower as long as the
    # engine is optimized.
    target_compile_options(zelvane_flags INTERFACE -g1 -fsanitize=address,undefined -fno-sanitize-recover=undefined
        -fno-sanitize=vptr -fsanitize-address-use-after-return=never -fno-omit-frame-pointer
        $<IF:$<BOOL:$<TARGET_PROPERTY:ZELVANE_HOT>>,-O1,-O0>)
    # Programs that stand at a fixed place have no addresses to correct when they start.
    target_compile_options(zelvane_flags INTERFACE $<$<NOT:$<STREQUAL:$<TARGET_PROPERTY:TYPE>,MODULE_LIBRARY>>:-fno-pie>)
    target_link_options(zelvane_flags INTERFACE -fsanitize=address,undefined
        $<$<STREQUAL:$<TARGET_PROPERTY:TYPE>,EXECUTABLE>:-no-pie>)
endif()
# Graphics drivers keep some memory to the end; LeakSanitizer can't tell that from ours once they are unloaded. The rest
# keeps less of what was freed, and shorter ways to it: a quarter less work.
string(JOIN ":" ZELVANE_ASAN detect_leaks=0 quarantine_size_mb=16 allocator_release_to_os_interval_ms=-1
    malloc_context_size=8)

# What each file declares at the start of a line.
function(zelvane_names result file)
    file(READ ${file} text)
    string(REGEX MATCHALL "\n[A-Za-z][A-Za-z0-9_ :<>,*&]*" lines "${text}")
    set(names "")
    foreach(line ${lines})
        string(REGEX REPLACE " : .*" "" line "${line}")
        if(NOT line MATCHES "^\n(namespace|using enum)" AND line MATCHES "[ *&]([A-Za-z0-9_]+) *$")
            list(APPEND names ${CMAKE_MATCH_1})
        endif()
    endforeach()
    # A line of constants has several.
    string(REGEX MATCHALL "\nconstexpr [^\n]*" constants "${text}")
    string(REGEX MATCHALL "[ ,]k[A-Z][A-Za-z0-9_]*" constants "${constants}")
    foreach(constant ${constants})
        string(REGEX REPLACE "^[ ,]" "" constant "${constant}")
        list(APPEND names ${constant})
    endforeach()
    if(lines MATCHES "\nusing enum")
        list(APPEND names "using enum")
    endif()
    set(${result} ${names} PARENT_SCOPE)
endfunction()

# Files that are compiled at once share their unnamed namespaces. So no two of a batch may declare the same name, and
# whoever calls something of their own as a header calls a type, or takes the names out of an enumeration, is compiled
# alone. Nothing guards the names of a header's functions.
function(zelvane_batches module)
    get_property(types GLOBAL PROPERTY ZELVANE_TYPES)
    if(NOT types)
        file(GLOB_RECURSE headers ${CMAKE_SOURCE_DIR}/src/*.h)
        foreach(header ${headers})
            file(READ ${header} text)
            string(REGEX MATCHALL "\n(struct|class|using|enum class) [A-Za-z0-9_]+ [:{=]" found "${text}")
            string(REGEX REPLACE "\n(struct|class|using|enum class) ([A-Za-z0-9_]+) [:{=]" "\\2" found "${found}")
            list(APPEND types ${found})
        endforeach()
        set_property(GLOBAL PROPERTY ZELVANE_TYPES "using enum" ${types})
    endif()
    set(batch 0)
    set(size 0)
    set(taken "")
    foreach(source ${ARGN})
        zelvane_names(names ${source})
        set(fits ON)
        set(alone OFF)
        foreach(name ${names})
            if(name IN_LIST types)
                set(alone ON)
            elseif(name IN_LIST taken)
                set(fits OFF)
            endif()
        endforeach()
        if(alone)
            continue()
        endif()
        if(NOT fits OR size EQUAL 8)
            math(EXPR batch "${batch} + 1")
            set(size 0)
            set(taken "")
        endif()
        math(EXPR size "${size} + 1")
        list(APPEND taken ${names})
        set_source_files_properties(${source} PROPERTIES UNITY_GROUP batch${batch})
    endforeach()
    set_target_properties(${module} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
    if(CMAKE_CXX_COMPILER_ID STREQUAL GNU)
        target_compile_options(${module} PRIVATE -Wno-subobject-linkage)  # a batch looks like a header to the compiler
    endif()
endfunction()

# The precompiled header of the standard library: one for all that are optimized alike.
function(zelvane_std target)
    set(hot "")
    if(ZELVANE_SANITIZE)
        get_target_property(hot ${target} ZELVANE_HOT)
    endif()
    get_property(made GLOBAL PROPERTY ZELVANE_STD_${hot})
    if(made)
        target_precompile_headers(${target} REUSE_FROM ${made})
    else()
        target_precompile_headers(${target} PRIVATE ${CMAKE_SOURCE_DIR}/src/engine/base/std.h)
        set_property(GLOBAL PROPERTY ZELVANE_STD_${hot} ${target})
    endif()
endfunction()

# zelvane_test(name program [PARTS number] [FILTER tests] COST number)
#   What costs more starts earlier. Parts run side by side.
function(zelvane_test name program)
    cmake_parse_arguments(ARG "" "PARTS;COST;FILTER" "" ${ARGN})
    if(NOT ARG_FILTER)
        set(ARG_FILTER *)
    endif()
    set(all ${name})
    if(ARG_PARTS)
        list(TRANSFORM all APPEND "_1")
        foreach(part RANGE 2 ${ARG_PARTS})
            list(APPEND all ${name}_${part})
        endforeach()
    endif()
    list(LENGTH all count)
    set(index 0)
    foreach(part ${all})
        add_test(NAME ${part} COMMAND ${program} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
        set_tests_properties(${part} PROPERTIES COST ${ARG_COST} ENVIRONMENT
            "ASAN_OPTIONS=${ZELVANE_ASAN};GTEST_FILTER=${ARG_FILTER};GTEST_TOTAL_SHARDS=${count};GTEST_SHARD_INDEX=${index}")
        math(EXPR index "${index} + 1")
    endforeach()
endfunction()

# zelvane_module(name [LINK libraries…] [OPENS libraries…] [TEST_PARTS number])
#   The library of the current folder; tests/<folder>/*.cpp become test_<name>, *_bench.cpp there bench_<name>. What it
#   opens only when it is needed is built with every program that has the module.
function(zelvane_module name)
    cmake_parse_arguments(ARG "" "TEST_PARTS" "LINK;OPENS" ${ARGN})
    file(GLOB_RECURSE sources RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} CONFIGURE_DEPENDS *.cpp)
    # A folder below with a library of its own isn't part of this one.
    file(GLOB_RECURSE below RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} */CMakeLists.txt)
    foreach(list ${below})
        get_filename_component(folder ${list} DIRECTORY)
        if(folder)
            list(FILTER sources EXCLUDE REGEX "^${folder}/")
        endif()
    endforeach()
    list(TRANSFORM sources PREPEND ${CMAKE_CURRENT_SOURCE_DIR}/)
    # Object files, not an archive: types register themselves from files that nobody calls by name.
    add_library(${name} OBJECT ${sources})
    if(name MATCHES "^engine_")
        set_target_properties(${name} PROPERTIES ZELVANE_HOT ON)
    endif()
    target_link_libraries(${name} PUBLIC zelvane_flags fmt::fmt ${ARG_LINK})
    zelvane_std(${name})
    if(ZELVANE_BATCHES)
        zelvane_batches(${name} ${sources})
    endif()
    set_property(GLOBAL APPEND PROPERTY ZELVANE_MODULES ${name})
    set_property(GLOBAL PROPERTY ZELVANE_LINKS_${name} ${ARG_LINK})
    set_property(GLOBAL PROPERTY ZELVANE_OPENS_${name} ${ARG_OPENS})

    file(RELATIVE_PATH folder ${CMAKE_SOURCE_DIR}/src ${CMAKE_CURRENT_SOURCE_DIR})
    string(REPLACE "../" "" folder ${folder})
    file(GLOB tests CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${folder}/*.cpp)
    set(benches ${tests})
    list(FILTER tests EXCLUDE REGEX "_bench\\.cpp$")
    list(FILTER benches INCLUDE REGEX "_bench\\.cpp$")
    if(tests)
        zelvane_program(test_${name} SOURCES ${tests} LINK ${name} GTest::gmock GTest::gtest_main)
        # Before the first run, its length is the best guess at how long it takes.
        set(length 0)
        foreach(test ${tests})
            file(SIZE ${test} bytes)
            math(EXPR length "${length} + ${bytes}")
        endforeach()
        if(ARG_TEST_PARTS)
            set(length 500000)
        endif()
        zelvane_test(${name} test_${name} PARTS ${ARG_TEST_PARTS} COST ${length})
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
    zelvane_std(${name})
    foreach(module ${modules})
        get_property(opened GLOBAL PROPERTY ZELVANE_OPENS_${module})
        if(opened)
            add_dependencies(${name} ${opened})
        endif()
    endforeach()
    if(ZELVANE_BATCHES)
        zelvane_batches(${name} ${ARG_SOURCES})
    endif()
endfunction()
