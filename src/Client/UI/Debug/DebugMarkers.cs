using Engine;

namespace Client;

// Markers without behaviour. They show which objects of a scene belong to which developer tool.

public sealed class DebugHUD : Component;

public sealed class DebugUILine : Component;

public sealed class UISpriteDebugger : Component;

public sealed class EventManagerPrinter : Component;
