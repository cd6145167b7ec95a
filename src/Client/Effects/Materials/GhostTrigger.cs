namespace Client;

/// <summary>Shows an object as a ghost, with edges in the colour of its faction.</summary>
public sealed class GhostTrigger : MaterialTrigger
{
    public bool myIsEnermy;

    protected override void WhenStarted()
    {
        if (!EnsureSource()) return;
        ApplyEffect(AllRenderers.Where(HasNoParticles), FadeObject.Create);
        foreach (var effect in mySEList) ((FadeObject)effect).SetColor(myIsEnermy ? FadeObject.EnermyColor : FadeObject.FriendColor);
    }
}
