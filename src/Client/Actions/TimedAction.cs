namespace Client;

/// <summary>An action whose duration is defined by its entity.</summary>
public class TimedAction : BaseAction;
