namespace Client;

/// <summary>Names of the parameters that can be passed to an effect. Templates also refer to them by these names.</summary>
static class EffectParams
{
    public const string HitPos = "hit_pos", HitRotation = "hit_rotation";

    /// <summary>
    /// The target's remaining health, the weight of the hit, and its weight for the local player, which is missing if that player isn't
    /// involved.
    /// </summary>
    public const string Hp = "hp", Weight = "weight", LocalPlayerWeight = "own";

    public const string ScaleOffset = "scaleOffset", FastForwardTime = "fastForwardTime", SequenceTimeScale = "sequenceTimeScale";
    public const string StringContent = "stringContent";

    public static IEnumerable<string> All => typeof(EffectParams).GetFields().Select(static constant => (string)constant.GetValue(null)!);
}
