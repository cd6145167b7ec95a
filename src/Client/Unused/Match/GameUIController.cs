namespace Client;

/// <summary>A part of the match interface that does nothing.</summary>
public sealed class GameUIController : GameUIBase;
