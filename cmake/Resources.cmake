# Builds the files of a folder's res/ into every module that links the folder.
# src/platform/system/Resources.h tells what may lie there and how code finds it.

find_program(LLVM_RC NAMES llvm-rc llvm-rc-14 REQUIRED)

# Preprocesses one script and compiles it to the binary resource format.
function(qor_compile_script target folder script result)
    set(base "${CMAKE_CURRENT_BINARY_DIR}/${target}.resources/${script}")
    cmake_path(GET base PARENT_PATH output_folder)
    file(MAKE_DIRECTORY "${output_folder}")
    add_custom_command(OUTPUT "${base}.res"
        COMMAND "${CMAKE_C_COMPILER}" -E -P -x c -undef -nostdinc -fno-extended-identifiers -DRC_INVOKED
                -I "${PROJECT_SOURCE_DIR}/src" -include platform/system/ResourceScript.rh
                -MD -MF "${base}.d" -MT "${base}.res" "${folder}/${script}" -o "${base}"
        COMMAND "${LLVM_RC}" -no-preprocess -C 65001 -I "${folder}" -FO "${base}.res" -- "${base}"
        DEPENDS "${folder}/${script}" ${ARGN}
        DEPFILE "${base}.d"
        COMMENT "Compiling resource script ${script} of ${target}"
        VERBATIM)
    set(${result} "${base}.res" PARENT_SCOPE)
endfunction()

function(qor_embed_resources target)
    set(folder "${CMAKE_CURRENT_SOURCE_DIR}/res")
    file(GLOB_RECURSE files CONFIGURE_DEPENDS RELATIVE "${folder}" "${folder}/*")
    list(FILTER files EXCLUDE REGEX "(^|/)\\.|~$|\\.r?h$")
    if(NOT files)
        return()
    endif()

    set(scripts ${files})
    list(FILTER scripts INCLUDE REGEX "\\.rc$")
    list(FILTER files EXCLUDE REGEX "\\.rc$")
    list(TRANSFORM files PREPEND "${folder}/" OUTPUT_VARIABLE file_paths)
    set(compiled_scripts ${ARGN})
    foreach(script IN LISTS scripts)
        qor_compile_script(${target} "${folder}" "${script}" compiled ${file_paths})
        list(APPEND compiled_scripts "${compiled}")
    endforeach()

    string(MAKE_C_IDENTIFIER ${target} name)
    set(source "${CMAKE_CURRENT_BINARY_DIR}/${name}_resources.cpp")
    add_custom_command(OUTPUT "${source}"
        COMMAND embed_resources "${source}" ${name} ${compiled_scripts} ${files}
        DEPENDS embed_resources ${compiled_scripts} ${file_paths}
        WORKING_DIRECTORY "${folder}"
        COMMENT "Embedding the resources of ${target}"
        VERBATIM)
    target_sources(${target} PRIVATE "${source}")

    # No code refers to the table, so the linker must be told to take it out of the archive.
    get_target_property(type ${target} TYPE)
    if(type STREQUAL "STATIC_LIBRARY")
        target_link_options(${target} INTERFACE "LINKER:--undefined=resources_of_${name}")
    endif()
endfunction()
