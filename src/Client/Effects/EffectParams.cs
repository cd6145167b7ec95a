namespace Client;

/// <summary>Names of the parameters that can be passed to an effect. Templates also refer to them by these names.</summary>
static class EffectParams
{
    public const string HitPos = "hit_pos", HitRotation = "hit_rotation";

    public const string
        Hp = "hp", // the target's remaining health
        Weight = "weight", // the weight of the hit
        LocalPlayerWeight = "own"; // its weight for the local player; missing if that player isn't involved

    public const string ScaleOffset = "scaleOffset", FastForwardTime = "fastForwardTime", SequenceTimeScale = "sequenceTimeScale";
    public const string StringContent = "stringContent";

    public static IEnumerable<string> All => typeof(EffectParams).GetFields().Select(static constant => (string)constant.GetValue(null)!);
}
