using Common;
using Engine;

namespace Client;

/// <summary>The modes on the robot's screen: the upper buttons step through them, the lower ones make a team and start a match.</summary>
public sealed class RobotGameSelector : LobbyRobotScreenUI
{
    public Text myGameNameText;
    public RawImage myGameImage;

    IReadOnlyList<GameInfo> myGameList = [];
    int myIndex;

    protected override void HandlePlayerUpdate()
    {
        myGameList = GameEntry.Modes;
        myIndex = 0;
        for (var i = 0; i < myGameList.Count; i++)
            if (myGameList[i] == MeManager.Instance.SelectedGameInfo) myIndex = i;
        Select(myIndex);
    }

    public void Select(int index)
    {
        if (index < 0 || index >= myGameList.Count) return;
        var mode = myGameList[index];
        myGameNameText.Content = LanguageManager.Instance.GetText(mode.Name);
        myGameImage.Texture = Resources.Find<Texture>($"GameImage/{mode.ClassId}");
        RobotLight.Instance?.ShowMode(mode);
        MeManager.Instance.SelectedGameInfo = mode;
    }

    public override void OnBtnLTClick() => Step(-1);
    public override void OnBtnRTClick() => Step(1);

    public override void OnBtnLBClick()
    {
        if (MeManager.Instance.SelectedGameInfo is { } mode) GameEntry.CreateTeam(mode);
    }

    public override void OnBtnRBClick()
    {
        if (MeManager.Instance.SelectedGameInfo is { } mode) GameEntry.Start(mode);
    }

    void Step(int by)
    {
        if (myGameList.Count == 0) return;
        myIndex = (myIndex + myGameList.Count + by) % myGameList.Count;
        Select(myIndex);
    }
}
