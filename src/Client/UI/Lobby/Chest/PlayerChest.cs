using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Panel with the medals for the next chest and the time until the next free chest. It also shows when no chests are left.
/// </summary>
public sealed class PlayerChest : PlayerUIBase
{
    const int MinutesPerDay = 24 * 60;

    static readonly ScheduleDate[] giftSchedules =
        [.. Const.DAILY_REWARD_SCHEDULE.Select(text => new ScheduleDate(ScheduleRule.InDay, text))];

    /// <summary>Shown when no chest is left.</summary>
    public SceneObject? myShowDisable;
    public Text? myLeftTimeText;

    /// <summary>Copied for each medal that a chest needs. Medals that the player has are shown in full colour.</summary>
    public Image? myMedalImage;
    public Base.Colour myMissingColour = Base.Colour.White;
    public Text? myMedalText;

    readonly List<Image> medals = [];

    /// <summary>Bubble that explains the chest.</summary>
    public MemoObj? myMemoObj;

    /// <summary>Returns the time until the next free chest. A chest that is scheduled for the current minute has already arrived.</summary>
    public static (long Hours, long Minutes) GetTimeToNextChest() => Math.DivRem(giftSchedules.Min(GetMinutesUntil), 60);

    static long GetMinutesUntil(ScheduleDate gift)
    {
        var minutes = ScheduleManager.Instance.CalcNextScheduleMinutes(gift);
        return minutes > 0 ? minutes : MinutesPerDay;
    }

    /// <summary>Whether a player with this many chests receives the next free one.</summary>
    public static bool HasRoom(int chests) => chests < Const.PlayerItemMaxValue[PlayerItemType.Chest];

    public void ShowMemo() => myMemoObj?.Show();

    protected override void WhenCreated() => Obj.WhenClicked(Touch);

    /// <summary>Does the same as a touch on the 3D chest: opens it if it is full, and explains it otherwise.</summary>
    void Touch()
    {
        if (PlayerChestModel.Instance is { IsFull: true } chest) chest.myOpenBtn.FireClick();
        else ShowMemo();
    }

    protected override void Init()
    {
        if (myMedalImage == null) return;
        medals.Add(myMedalImage);
        while (medals.Count < Const.CHEST_NEED_MEDAL) medals.Add(myMedalImage.Obj.Copy<Image>(myMedalImage.Obj.Parent));
    }

    protected override void WhenEnabled()
    {
        if (myLeftTimeText != null) Run(CountDown());
    }

    protected override void HandlePlayerUpdate() => Refresh(MeManager.MainPlayer!);
    protected override void SubscribeTo(Player player) => this.Listen(player, nameof(player.OnPlayerItemUpdate), HandleOnItemUpdate);

    IEnumerator CountDown()
    {
        while (true)
        {
            ShowTimeLeft();
            yield return Wait.Seconds(1);
        }
    }

    void ShowTimeLeft()
    {
        // After a forced logout there is no player, but the lobby is still visible behind the message.
        if (MeManager.MainPlayer is { } player) myLeftTimeText!.Content = GetTimeLeftText(player.Chest);
    }

    static string GetTimeLeftText(int chests)
    {
        var (hours, minutes) = GetTimeToNextChest();
        return LanguageManager.Instance.FormatText(HasRoom(chests) ? "chest_left_time" : "chest_left_full", hours, minutes, chests);
    }

    void HandleOnItemUpdate(Player player, PlayerItemType type)
    {
        if (type is PlayerItemType.Medal or PlayerItemType.Chest) Refresh(player);
    }

    void Refresh(Player player)
    {
        myShowDisable?.Active = player.Chest == 0;
        for (var i = 0; i < medals.Count; i++) medals[i].Colour = i < player.Medal ? Base.Colour.White : myMissingColour;
        myMedalText?.Content = $"{Math.Min(player.Medal, Const.CHEST_NEED_MEDAL)}/{Const.CHEST_NEED_MEDAL}";
    }
}
