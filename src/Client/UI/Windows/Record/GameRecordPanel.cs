using Common;
using Engine;

namespace Client;

/// <summary>A window with the player's results in each mode.</summary>
public sealed class GameRecordPanel : Component
{
    public GameRecordItem GameTeamRecordPrefab, GameVudurRecordPrefab;

    /// <summary>The parent of the rows.</summary>
    public SceneObject mySlot;

    readonly List<GameRecordItem> rows = [];

    protected override void WhenCreated()
    {
        foreach (var mode in MatchLauncher.Modes)
        {
            var template = mode.GameType == GameType.Vudur ? GameVudurRecordPrefab : GameTeamRecordPrefab;
            var row = UIUtils.Instantiate(template.Obj, mySlot).Get<GameRecordItem>()!;
            row.Init(mode);
            rows.Add(row);
        }
    }

    /// <summary>Requests the results each time the panel appears, because an earlier answer may have been lost.</summary>
    protected override void WhenEnabled() =>
        OperPlayerGetGameRecord.DoOperation([.. MatchLauncher.Modes.Select(mode => mode.ClassId)], (reply, _) =>
        {
            if (!this.IsAlive()) return;
            foreach (var (row, record) in rows.Zip(reply?.PlayerGameData ?? []))
                if (record != null) row.DataLoaded(record);
        });
}

/// <summary>A row for a mode, with the number of matches that the player has played.</summary>
public class GameRecordItem : Component
{
    public Text GameName, PlayCount;
    public RawImage? GameImage;

    public void Init(GameInfo info)
    {
        GameName.Content = LanguageManager.Instance.GetText(info.Name);
        GameImage?.Texture = Resources.Find<Texture>($"GameRecordImage/{info.ClassId}");
    }

    public virtual void DataLoaded(PlayerGameData data) => PlayCount.Content = $"{data.PlayCount}";
}

/// <summary>A row for a mode with two teams, of which one wins.</summary>
public sealed class GameTeamRecordItem : GameRecordItem
{
    public Text WinCount, MVPCount;

    public override void DataLoaded(PlayerGameData data)
    {
        base.DataLoaded(data);
        (WinCount.Content, MVPCount.Content) = ($"{data.WinCount}", $"{data.MVPCount}");
    }
}
