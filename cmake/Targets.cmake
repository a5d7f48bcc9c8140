# The kinds of target that a folder's CMakeLists.txt can declare. Each takes every source below its folder,
# and the resources of its res/.

include("${CMAKE_CURRENT_LIST_DIR}/Resources.cmake")

# Adds each folder, up to two levels below the given roots, that has a CMakeLists.txt.
function(qor_add_folders)
    foreach(root IN LISTS ARGN)
        file(GLOB lists CONFIGURE_DEPENDS ${root}/CMakeLists.txt ${root}/*/CMakeLists.txt ${root}/*/*/CMakeLists.txt)
        foreach(list IN LISTS lists)
            cmake_path(GET list PARENT_PATH folder)
            add_subdirectory("${folder}")
        endforeach()
    endforeach()
endfunction()

function(qor_folder_sources result)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp)
    set(${result} ${sources} PARENT_SCOPE)
endfunction()

function(qor_place_in_suite target)
    set_target_properties(${target} PROPERTIES
        LIBRARY_OUTPUT_DIRECTORY "${QOR_SUITE_DIR}"
        RUNTIME_OUTPUT_DIRECTORY "${QOR_SUITE_DIR}"
        BUILD_WITH_INSTALL_RPATH ON
        INSTALL_RPATH "$ORIGIN")
    add_dependencies(suite ${target})
endfunction()

# Everything that ships, and nothing that only tests need.
add_custom_target(suite)

# qor_library(name DEPENDS folders... [RESOURCES files...]): a folder of the suite, as a static library.
# The files are compiled scripts that the build generates, to be embedded along with res/.
function(qor_library name)
    cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "DEPENDS;RESOURCES")
    qor_folder_sources(sources)
    add_library(${name} STATIC ${sources})
    qor_embed_resources(${name} ${arg_RESOURCES})
    target_link_libraries(${name} PUBLIC ${arg_DEPENDS})
endfunction()

# qor_platform_library(name DEPENDS folders... PRIVATE packages...): a shared library of the platform layer.
# A process holds one copy of it, and all that is not local to a source file is visible.
function(qor_platform_library name)
    cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "DEPENDS;PRIVATE")
    qor_folder_sources(sources)
    add_library(${name} SHARED ${sources})
    qor_embed_resources(${name})
    target_link_libraries(${name} PUBLIC ${arg_DEPENDS} PRIVATE ${arg_PRIVATE})
    set_target_properties(${name} PROPERTIES CXX_VISIBILITY_PRESET default)
    qor_place_in_suite(${name})
endfunction()

# qor_module(name DEPENDS folders...): a library that programs load at run time, lib<name>.so.
function(qor_module name)
    cmake_parse_arguments(PARSE_ARGV 1 arg "" "" DEPENDS)
    qor_folder_sources(sources)
    add_library(${name} MODULE ${sources})
    qor_embed_resources(${name})
    target_link_libraries(${name} PRIVATE ${arg_DEPENDS})
    target_link_options(${name} PRIVATE -Wl,-Bsymbolic -Wl,--exclude-libs,ALL)
    if(NOT QOR_FUZZ) # Clang leaves the sanitizers' functions to the program.
        target_link_options(${name} PRIVATE -Wl,--no-undefined)
    endif()
    qor_place_in_suite(${name})
endfunction()

# qor_program(name [OUTPUT_NAME file] DEPENDS folders...): a program of the suite.
function(qor_program name)
    cmake_parse_arguments(PARSE_ARGV 1 arg "" OUTPUT_NAME DEPENDS)
    qor_folder_sources(sources)
    add_executable(${name} ${sources})
    qor_embed_resources(${name})
    target_link_libraries(${name} PRIVATE ${arg_DEPENDS})
    if(arg_OUTPUT_NAME)
        set_target_properties(${name} PROPERTIES OUTPUT_NAME ${arg_OUTPUT_NAME})
    endif()
    qor_place_in_suite(${name})
endfunction()

# qor_tool(name DEPENDS folders...): a table compiler, which runs during the build and does not ship.
function(qor_tool name)
    cmake_parse_arguments(PARSE_ARGV 1 arg "" "" DEPENDS)
    qor_folder_sources(sources)
    add_executable(${name} ${sources})
    target_link_libraries(${name} PRIVATE ${arg_DEPENDS})
endfunction()

# qor_data(name TOOL compiler OUTPUTS files... INPUTS files...): data files of the suite, compiled from text.
# The compiler is called with the suite's folder and then the inputs.
function(qor_data name)
    cmake_parse_arguments(PARSE_ARGV 1 arg "" TOOL "OUTPUTS;INPUTS")
    list(TRANSFORM arg_OUTPUTS PREPEND "${QOR_SUITE_DIR}/")
    add_custom_command(OUTPUT ${arg_OUTPUTS}
        COMMAND ${CMAKE_COMMAND} -E env "LSAN_OPTIONS=suppressions=${PROJECT_SOURCE_DIR}/tests/support/leaks.supp"
            $<TARGET_FILE:${arg_TOOL}> "${QOR_SUITE_DIR}" ${arg_INPUTS}
        DEPENDS ${arg_TOOL} ${arg_INPUTS}
        WORKING_DIRECTORY "${CMAKE_CURRENT_SOURCE_DIR}"
        VERBATIM)
    add_custom_target(${name} ALL DEPENDS ${arg_OUTPUTS})
    add_dependencies(suite ${name})
endfunction()
