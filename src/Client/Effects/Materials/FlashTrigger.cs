namespace Client;

/// <summary>Makes a character or a weapon flash when it is its turn.</summary>
public sealed class FlashTrigger : MaterialTrigger
{
    int myNodeHandle = -1;

    protected override void WhenStarted()
    {
        if (!EnsureSource()) return;
        if (BodyRenderers is { } renderers) myNodeHandle = FlashObjectManager.Instance?.CreateNode(renderers) ?? -1;
        else EndAndDestroy();
    }

    public override void OnTriggerEnd()
    {
        if (myNodeHandle != -1) FlashObjectManager.Instance?.DestroyNode(myNodeHandle);
    }
}
