using Common;
using Engine;

namespace Client;

/// <summary>The modes on the robot's screen: the upper buttons step through them, the lower ones make a team and start a match.</summary>
public sealed class RobotGameSelector : LobbyRobotScreenUI
{
    public Text myGameNameText;
    public RawImage myGameImage;

    int myIndex;

    static IReadOnlyList<GameInfo> Modes => MatchLauncher.Modes;

    /// <summary>A mode can also be chosen in a window.</summary>
    protected override void Init() => this.Listen(MeManager.Instance, nameof(MeManager.OnSelectedGameUpdate), () =>
    {
        if (MatchLauncher.SelectedIndex != myIndex) Select(MatchLauncher.SelectedIndex);
    });

    protected override void HandlePlayerUpdate() => Select(MatchLauncher.SelectedIndex);

    public void Select(int index)
    {
        if (index < 0 || index >= Modes.Count) return;
        myIndex = index;
        var mode = Modes[index];
        myGameNameText.Content = LanguageManager.Instance.GetText(mode.Name);
        myGameImage.Texture = Resources.Find<Texture>($"GameImage/{mode.ClassId}");
        RobotLight.Instance?.ShowMode(mode);
        MeManager.Instance.SelectedGameInfo = mode;
    }

    public override void OnBtnLTClick() => Step(-1);
    public override void OnBtnRTClick() => Step(1);

    public override void OnBtnLBClick()
    {
        if (MeManager.Instance.SelectedGameInfo is { } mode) MatchLauncher.CreateTeam(mode);
    }

    public override void OnBtnRBClick()
    {
        if (MeManager.Instance.SelectedGameInfo is { } mode) MatchLauncher.Start(mode);
    }

    void Step(int by)
    {
        if (Modes.Count > 0) Select((myIndex + Modes.Count + by) % Modes.Count);
    }
}
