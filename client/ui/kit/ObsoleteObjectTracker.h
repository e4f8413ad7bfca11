#pragma once

class Component;

/// Finds what should not be in use any more. Such a component calls this when it is created; with the configuration
/// trackObsoleteComponents=1 the log says where it stands.
namespace ObsoleteObjectTracker {
void Track(const Component& component);
}
