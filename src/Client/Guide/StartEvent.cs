namespace Client;

/// <summary>Comes at once.</summary>
public sealed class StartEvent : GuideEventBase
{
    protected override void StartImpl() => Fire();
}
