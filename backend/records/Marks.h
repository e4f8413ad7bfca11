#pragma once

#include "base/Fields.h"

// What a record's list of fields says about their JSON, besides Required and Credential.

/// The member must be there, but may be null.
struct Present {};
/// Without a value the member is left out instead of written as null.
struct OmittedWhenAbsent {};
