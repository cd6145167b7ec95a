namespace Common;

/// <summary>How a character in grass is drawn: not at all, tinted like the grass, or normally.</summary>
public enum GrassState { Hide, Fade, Show }
