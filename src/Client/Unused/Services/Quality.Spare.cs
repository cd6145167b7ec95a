namespace Client;

public sealed partial class QualityAdjust
{
    /// <summary>The game always draws at full resolution.</summary>
    public float GetAndroidResolutionScale() => 1;
}

public sealed partial class ERenderLimiter
{
    /// <summary>Does nothing, because effects keep their details until they are enabled again.</summary>
    public void OnApply() { }
}
