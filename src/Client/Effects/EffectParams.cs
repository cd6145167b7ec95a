namespace Client;

/// <summary>What an effect can be told by whoever starts it, each by its word. Templates choose by these words, too.</summary>
static class EffectParams
{
    public const string HitPos = "hit_pos", HitRotation = "hit_rotation";

    /// <summary>The health left, and how hard the hit was for all, and for the player whom it concerns.</summary>
    public const string Hp = "hp", Weight = "weight", LocalPlayerWeight = "own";

    public const string ScaleOffset = "scaleOffset", FastForwardTime = "fastForwardTime", SequenceTimeScale = "sequenceTimeScale";
    public const string StringContent = "stringContent";

    public static IEnumerable<string> All => typeof(EffectParams).GetFields().Select(static word => (string)word.GetValue(null)!);
}
