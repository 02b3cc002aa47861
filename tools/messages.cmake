# The message classes, made by protoc and tools/messages.cpp out of the schema in sharedmodel/.

if(CMAKE_SCRIPT_MODE_FILE)
    # Puts the fresh files in place; one that is as it was keeps its time, and what uses it is not compiled again.
    file(GLOB_RECURSE made RELATIVE ${FRESH} ${FRESH}/messages/*)
    foreach(file ${made})
        configure_file(${FRESH}/${file} ${PLACE}/${file} COPYONLY)
    endforeach()
    return()
endif()

add_executable(protoc-gen-velmora tools/messages.cpp)
target_compile_options(protoc-gen-velmora PRIVATE -fno-sanitize=all -O1)
target_link_options(protoc-gen-velmora PRIVATE -fno-sanitize=all)
target_link_libraries(protoc-gen-velmora protoc protobuf)

set(messages ${CMAKE_BINARY_DIR}/schema)
file(GLOB_RECURSE schema CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR} sharedmodel/*.proto)
foreach(file ${schema})
    string(REGEX REPLACE "^sharedmodel/(ProtoFiles/state/(.*/)?)?(.*)\\.proto$" "\\3.h" header ${file})
    list(APPEND messageHeaders ${messages}/messages/${header})
endforeach()
foreach(source Files Group1 Group2 Group3 Group4 Group5 Group6 Group7 Group8)
    list(APPEND messageSources ${messages}/messages/${source}.cpp)
endforeach()

add_custom_command(
    OUTPUT ${messageSources} ${messageHeaders} ${CMAKE_BINARY_DIR}/schema.pb
    COMMAND ${CMAKE_COMMAND} -E rm -rf ${messages}/fresh
    COMMAND ${CMAKE_COMMAND} -E make_directory ${messages}/fresh
    COMMAND protoc --plugin=$<TARGET_FILE:protoc-gen-velmora> --velmora_out=${messages}/fresh --descriptor_set_out=${CMAKE_BINARY_DIR}/schema.pb ${schema}
    COMMAND ${CMAKE_COMMAND} -DFRESH=${messages}/fresh -DPLACE=${messages} -P ${CMAKE_CURRENT_LIST_FILE}
    DEPENDS ${schema} protoc-gen-velmora ${CMAKE_CURRENT_LIST_FILE}
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
    COMMENT "Making the message classes"
    VERBATIM)

# The tables know where each member lies, and reach enumerations as the numbers they are.
set(messageRuntime ${sources})
list(FILTER messageRuntime INCLUDE REGEX "/engine_message_")
set_source_files_properties(${messageSources} ${messageRuntime} PROPERTIES COMPILE_OPTIONS "-Wno-invalid-offsetof;-fno-strict-aliasing")
target_sources(velmora PRIVATE ${messageSources})
target_compile_options(velmora PUBLIC "SHELL:-iquote \"${messages}\"")

# Protobuf's own classes, for the few files that the benchmark compares.
function(add_protobuf_classes target)
    set(classes ${ARGN})
    list(TRANSFORM classes REPLACE "proto$" "pb.cc")
    list(TRANSFORM classes PREPEND ${CMAKE_BINARY_DIR}/protobuf/)
    add_custom_command(
        OUTPUT ${classes}
        COMMAND ${CMAKE_COMMAND} -E make_directory ${CMAKE_BINARY_DIR}/protobuf
        COMMAND protoc --cpp_out=${CMAKE_BINARY_DIR}/protobuf ${ARGN}
        DEPENDS ${ARGN}
        WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
        VERBATIM)
    target_sources(${target} PRIVATE ${classes})
    target_include_directories(${target} PRIVATE ${CMAKE_BINARY_DIR}/protobuf)
endfunction()
