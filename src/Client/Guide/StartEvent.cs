namespace Client;

/// <summary>Fires immediately.</summary>
public sealed class StartEvent : GuideEventBase
{
    protected override void StartImpl() => Fire();
}
