using Engine;

namespace Client;

/// <summary>Makes a hidden object shimmer, for those players who may see it.</summary>
public sealed class HideEffectTrigger : MaterialTrigger
{
    /// <summary>Seconds since the shimmer started.</summary>
    public float myTime;

    protected override void WhenStarted()
    {
        if (EnsureSource()) ApplyEffect(BodyRenderers?.Where(HasNoParticles) ?? [], HideObject.Create);
    }

    protected override void EachFrame()
    {
        myTime += Time.Delta;
        foreach (var effect in mySEList) ((HideObject)effect).SetParams(myTime);
    }
}
