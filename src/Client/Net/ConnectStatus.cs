namespace Client;

/// <summary>Progress of the connection to the player server.</summary>
public enum ConnectStatus
{
    NoneLink, LinkAAA, AAALinked, Register, Login,
    /// <summary>The login has been accepted, and the connection to the player server comes next.</summary>
    LoginComplete,
    LinkPlayer, PlayerLinked, ConnectPlayer, ReConnectPlayer, Success,
}

/// <summary>Progress of the connection to a match.</summary>
public enum GameConnectStatus { NoneLink, Linking, Linked, Connecting, Reconnecting, Success }
