using Engine;

namespace Client;

// These do nothing. They tell in a scene which objects belong to the developers' tools, and to which of them.

public sealed class DebugHUD : Component;

public sealed class DebugUILine : Component;

public sealed class UISpriteDebugger : Component;

public sealed class EventManagerPrinter : Component;
