namespace Client;

/// <summary>An action that lasts some seconds from the server's start. Its record knows when it is over.</summary>
public class TimedAction : BaseAction;
