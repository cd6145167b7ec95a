using Engine;

namespace Client;

/// <summary>An empty component for tests of the connection.</summary>
public sealed class TestReconnect : Component;
