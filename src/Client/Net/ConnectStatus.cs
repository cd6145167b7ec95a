namespace Client;

/// <summary>How far the client has come on its way to the player server.</summary>
public enum ConnectStatus
{
    NoneLink, LinkAAA, AAALinked, Register, Login,
    /// <summary>The login is accepted; the way to the player server begins.</summary>
    LoginComplete,
    LinkPlayer, PlayerLinked, ConnectPlayer, ReConnectPlayer, Success,
}

/// <summary>How far the client has come on its way into a match.</summary>
public enum GameConnectStatus { NoneLink, Linking, Linked, Connecting, Reconnecting, Success }
