using Engine;

namespace Client;

/// <summary>Creates a team for a mode. Its room opens when the server sends the team.</summary>
public sealed class GameModeBtn : Component
{
    public int myGameID;
    public Button? myButton;
    public bool myIsPrivate;

    protected override void WhenCreated() => (myButton?.Obj ?? Obj).WhenClicked(DoTeamCreate);

    public void DoTeamCreate() => OperPlayerTeamCreate.DoOperation(myGameID, myIsPrivate, -1);
}
