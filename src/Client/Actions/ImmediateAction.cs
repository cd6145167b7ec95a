namespace Client;

/// <summary>Is over as soon as it has begun.</summary>
public class ImmediateAction : BaseAction
{
    protected override void StartImpl() => myActionAgent.EndAction(this, isBreak: false, nextAction: null);
}

/// <summary>Does nothing itself; as long as it runs, its type excludes others.</summary>
public class ActionListInAction : BaseAction;
