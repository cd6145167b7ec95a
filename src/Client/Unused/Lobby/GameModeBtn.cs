using Engine;

namespace Client;

/// <summary>Makes a team for one mode. Its room opens when the server tells of it.</summary>
public sealed class GameModeBtn : Component
{
    public int myGameID;
    public Button? myButton;
    public bool myIsPrivate;

    protected override void WhenCreated() => (myButton?.Obj ?? Obj).WhenClicked(DoTeamCreate);

    public void DoTeamCreate() => OperPlayerTeamCreate.DoOperation(myGameID, myIsPrivate, -1);
}
