namespace Common;

/// <summary>How a character is drawn who may hide in grass: not at all, with the colour of the grass, or as always.</summary>
public enum GrassState { Hide, Fade, Show }
