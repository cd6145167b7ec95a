using Common;
using Engine;

namespace Client;

/// <summary>Game mode on the robot's screen, with its image, its name and its position among the other modes.</summary>
public sealed class RobotModeCard : MultiLanguageUI
{
    [Mode] public int ClassId;
    public WorldText myName, myMemo;

    /// <summary>Text with the level that unlocks the mode.</summary>
    public WorldText? myLevel;

    /// <summary>Copied for each game mode that the lobby offers.</summary>
    public SpriteRenderer myDot;
    public Base.Colour myDotColour = Base.Colour.White;
    public float myDotStep = 0.05f;

    Texture? modeTexture;

    protected override void Init()
    {
        if (GameManager.Instance.GetGameInfo(ClassId) is not { } mode) return;
        modeTexture = Resources.Find<Texture>(mode.GameImage);
        Refresh();
        var modes = MatchLauncher.Modes;
        for (var i = 0; i < modes.Count; i++)
        {
            var dot = i == 0 ? myDot : myDot.Obj.Copy<SpriteRenderer>(myDot.Obj.Parent);
            dot.Obj.LocalPosition = dot.Obj.LocalPosition with { X = (i - (modes.Count - 1) / 2f) * myDotStep };
            dot.Colour = modes[i] == mode ? myDotColour : Base.Colour.White;
        }
    }

    protected override void Refresh()
    {
        if (GameManager.Instance.GetGameInfo(ClassId) is not { } mode) return;
        var texts = LanguageManager.Instance;
        myName.Content = texts.GetText(mode.Name);
        myMemo.Content = texts.GetText(mode.Name + "_memo");
        myLevel?.Content = texts.FormatText("game_lock", FunctionLimitManager.Instance.GetGameLimit(ClassId));
    }

    protected override void WhenEnabled()
    {
        if (modeTexture != null) RobotScreenFace.Instance?.Show(modeTexture);
    }

    protected override void WhenDisabled()
    {
        if (modeTexture != null) RobotScreenFace.Instance?.Hide(modeTexture);
    }
}
