using Common;
using Engine;

namespace Client;

/// <summary>A mark on a button that needs a team. It shows the level that unlocks teams.</summary>
public sealed class TeamLockMark : PlayerUIBase
{
    public SceneObject myMark;
    public Text myText;

    protected override void HandlePlayerUpdate()
    {
        var limits = FunctionLimitManager.Instance;
        myMark.Active = limits.IsTeamLimit(MeManager.MainPlayer!);
        myText.Content = LanguageManager.Instance.FormatText("game_lock", limits.GetLimitVal(FunctionType.Team, 0));
    }

    protected override void HandleLanguageUpdate() => HandlePlayerUpdate();
    protected override void SubscribeTo(Player player) => this.Listen(player, nameof(player.OnLevelUpdate), HandlePlayerUpdate);
}
