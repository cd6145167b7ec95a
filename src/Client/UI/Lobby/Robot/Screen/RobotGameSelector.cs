using Common;
using Engine;

namespace Client;

/// <summary>Page with the game modes. The upper buttons switch between them; the lower ones create a team and start a match.</summary>
public sealed class RobotGameSelector : LobbyRobotScreenUI
{
    public Text myGameNameText;
    public RawImage myGameImage;

    int myIndex;

    static IReadOnlyList<GameInfo> Modes => MatchLauncher.Modes;

    /// <summary>Follows the selected mode, which can also be changed in a window.</summary>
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

    void Step(int delta)
    {
        if (Modes.Count > 0) Select((myIndex + Modes.Count + delta) % Modes.Count);
    }
}
