namespace Client;

/// <summary>A piece that does nothing.</summary>
public sealed class GameUIController : GameUIBase;
