/*
 * Holds the type of a tile's resource, its only saved field, written as a 16-bit number.
 */
#pragma once

#include "logic/data/ResourceData.h"
#include "logic/model/bytes/RecordBytes.h"

/// A resource on a tile.
struct ResourceState {
    ResourceData::Type type = ResourceData::Type::None;

    ResourceState() = default;
    explicit ResourceState(ResourceData::Type type) : type(type) {}

    FIELDS_OF(ResourceState, type | As<uint16_t>())
};
