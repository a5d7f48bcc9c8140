# Tests and benchmarks. Each runs with settings folders of its own; with DESKTOP also with its own screen and bus.

find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)

# Debian's Python, which sees the toolkits that judge our results.
set(QOR_PYTHON /usr/bin/python3 CACHE FILEPATH "The Python that runs pytest")
set(QOR_TEST_SUPPORT "${PROJECT_SOURCE_DIR}/tests/support")

function(qor_test_launcher result desktop)
    if(desktop)
        set(${result} "${QOR_TEST_SUPPORT}/desktop" PARENT_SCOPE)
    else()
        set(${result} "${QOR_TEST_SUPPORT}/sandbox" PARENT_SCOPE)
    endif()
endfunction()

# qor_test_program(name SOURCES files... DEPENDS folders...): a program in <build>/tests.
# It can include "support/..." and knows QOR_SUITE_DIR and QOR_SOURCE_DIR from "TestPaths.h".
function(qor_test_program name)
    cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "SOURCES;DEPENDS")
    add_executable(${name} ${arg_SOURCES})
    qor_embed_resources(${name})
    target_link_libraries(${name} PRIVATE ${arg_DEPENDS})
    target_include_directories(${name} PRIVATE "${PROJECT_SOURCE_DIR}/tests" "${PROJECT_BINARY_DIR}/tests/include")
    set_target_properties(${name} PROPERTIES RUNTIME_OUTPUT_DIRECTORY "${PROJECT_BINARY_DIR}/tests")
endfunction()

file(CONFIGURE OUTPUT "${PROJECT_BINARY_DIR}/tests/include/TestPaths.h" CONTENT [[
#pragma once
#define QOR_SUITE_DIR "@QOR_SUITE_DIR@"
#define QOR_SOURCE_DIR "@PROJECT_SOURCE_DIR@"
]] @ONLY)

# qor_test(name [DESKTOP] DEPENDS folders... NEEDS deliverables...): <name>_tests, from the folder's *Test.cpp.
function(qor_test name)
    cmake_parse_arguments(PARSE_ARGV 1 arg DESKTOP "" "DEPENDS;NEEDS")
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS *Test.cpp)
    qor_test_program(${name}_tests SOURCES ${sources} DEPENDS ${arg_DEPENDS} GTest::gmock GTest::gtest_main)
    if(arg_NEEDS)
        add_dependencies(${name}_tests ${arg_NEEDS})
    endif()
    qor_test_launcher(launcher ${arg_DESKTOP})
    add_test(NAME ${name} COMMAND "${launcher}" $<TARGET_FILE:${name}_tests> --gtest_brief=1)
    set_tests_properties(${name} PROPERTIES TIMEOUT 600)
endfunction()

# qor_pytest([DESKTOP]): one test for each test_*.py of the folder.
# The environment names the suite's folder in QOR_SUITE and that of the test programs in QOR_TEST_PROGRAMS.
function(qor_pytest)
    cmake_parse_arguments(PARSE_ARGV 0 arg DESKTOP "" "")
    qor_test_launcher(launcher ${arg_DESKTOP})
    file(GLOB scripts CONFIGURE_DEPENDS test_*.py)
    foreach(script IN LISTS scripts)
        cmake_path(RELATIVE_PATH script BASE_DIRECTORY "${PROJECT_SOURCE_DIR}/tests" OUTPUT_VARIABLE name)
        add_test(NAME ${name} COMMAND "${launcher}" "${QOR_PYTHON}" -B -m pytest -q "${script}")
        set_tests_properties(${name} PROPERTIES TIMEOUT 900 LABELS python
            ENVIRONMENT "QOR_SUITE=${QOR_SUITE_DIR};QOR_TEST_PROGRAMS=${PROJECT_BINARY_DIR}/tests")
    endforeach()
endfunction()

add_library(fuzz_frame OBJECT "${PROJECT_SOURCE_DIR}/tests/fuzz/frame/InputFile.cpp"
    "${PROJECT_SOURCE_DIR}/tests/fuzz/frame/$<IF:$<BOOL:${QOR_FUZZ}>,LibFuzzerEntry,Replay>.cpp")
target_include_directories(fuzz_frame PRIVATE "${PROJECT_SOURCE_DIR}/tests")
add_custom_target(fuzzers)

# qor_fuzzer(name [DESKTOP] DEPENDS folders... NEEDS deliverables...): <name>_fuzzer, from the folder's sources.
# Its test replays the seeds and the files of cases/; with QOR_FUZZ it fuzzes for QOR_FUZZ_SECONDS instead.
function(qor_fuzzer name)
    cmake_parse_arguments(PARSE_ARGV 1 arg DESKTOP "" "DEPENDS;NEEDS")
    qor_folder_sources(sources)
    qor_test_program(${name}_fuzzer SOURCES ${sources} DEPENDS ${arg_DEPENDS} fuzz_frame)
    add_dependencies(fuzzers ${name}_fuzzer)
    if(arg_NEEDS)
        add_dependencies(${name}_fuzzer ${arg_NEEDS})
    endif()
    if(QOR_FUZZ)
        target_link_options(${name}_fuzzer PRIVATE -fsanitize=fuzzer)
        set(command "${PROJECT_SOURCE_DIR}/tests/fuzz/run" $<TARGET_FILE:${name}_fuzzer> ${QOR_FUZZ_SECONDS})
    else()
        file(GLOB cases CONFIGURE_DEPENDS cases/*)
        set(command $<TARGET_FILE:${name}_fuzzer> ${cases})
    endif()
    qor_test_launcher(launcher ${arg_DESKTOP})
    add_test(NAME fuzz/${name} COMMAND "${launcher}" ${command})
    set_tests_properties(fuzz/${name} PROPERTIES LABELS fuzz)
endfunction()

add_custom_target(bench)

# qor_benchmark(name [DESKTOP] DEPENDS folders...): <name>_bench, from the folder's sources; `make bench` runs it.
function(qor_benchmark name)
    cmake_parse_arguments(PARSE_ARGV 1 arg DESKTOP "" DEPENDS)
    qor_folder_sources(sources)
    qor_test_program(${name}_bench SOURCES ${sources} DEPENDS ${arg_DEPENDS} benchmark::benchmark_main)
    qor_test_launcher(launcher ${arg_DESKTOP})
    add_custom_target(run_${name}_bench COMMAND "${launcher}" $<TARGET_FILE:${name}_bench> DEPENDS suite USES_TERMINAL)
    add_dependencies(bench run_${name}_bench)
endfunction()
