using Engine;

namespace Client;

/// <summary>An empty component that marks templates for screens with a notch.</summary>
public sealed class IphoneXEditor : Component;
