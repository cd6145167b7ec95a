using Common;
using Engine;

namespace Client;

/// <summary>The player's knock-outs and assists, and how often the player was knocked out.</summary>
public sealed class MeScorePanel : GameUIBase
{
    public Text myKillText, myHelpText, myDieText;

    public override void Init()
    {
        base.Init();
        var recorder = MeManager.MainGame!.GetPart<PlayerKillRecorder>();
        // Listen to the data of all characters, because the player may have assisted in a knock-out.
        if (recorder != null) this.Listen(recorder, nameof(recorder.OnGameDataUpdated), UpdateContent);
        UpdateContent();
    }

    public override void MeUpdate(MyCharacter? previous, MyCharacter? current) => UpdateContent();

    /// <summary>Shows the current numbers. Does nothing for observers, who have none.</summary>
    void UpdateContent()
    {
        if (MeManager.MainCharacterEntity is not { } me) return;
        if (MeManager.MainGame?.GetPart<PlayerKillRecorder>()?.GetGameData(me) is not { } data) return;
        myKillText.Content = $"{data.KillCount}";
        myHelpText.Content = $"{data.HelpCount}";
        myDieText.Content = $"{data.DieCount}";
    }
}
