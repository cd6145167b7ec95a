namespace Client;

/// <summary>An action that ends as soon as it has started.</summary>
public class ImmediateAction : BaseAction
{
    protected override void StartImpl() => myActionAgent.EndAction(this, isBreak: false, nextAction: null);
}

/// <summary>Does nothing itself; it only blocks conflicting actions while it runs.</summary>
public class ActionListInAction : BaseAction;
