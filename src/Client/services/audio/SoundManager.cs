namespace Client;

/// <summary>Plays the sounds of the interface, one at a time.</summary>
public sealed class SoundManager : SoundPlayer<SoundManager>;
