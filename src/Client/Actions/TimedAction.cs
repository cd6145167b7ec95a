namespace Client;

/// <summary>An action with a duration, which its entity defines.</summary>
public class TimedAction : BaseAction;
