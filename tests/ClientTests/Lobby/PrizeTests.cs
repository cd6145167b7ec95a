/*
 * Checks the panel that shows a change of rank. Win has the server grant an award, which must open
 * the panel by itself; later the same panel is opened through Popup with fixed numbers and read
 * when its animation is over. Closing only deactivates it, so the instance found first serves for
 * the whole test.
 */
using Client;
using ClientTests.Services;
using Common;
using Engine;

namespace ClientTests.Lobby;

/// <summary>What a match has brought, shown in the lobby.</summary>
public sealed class PrizeTests : IDisposable
{
    readonly RunningGame game = new();

    public PrizeTests()
    {
        game.LogIn();
        game.Run(1);
    }

    public void Dispose() => game.Dispose();

    void Win(PlayerItemType type, int amount)
    {
        GameNetUtils.PlayerRPC(ReqType.PLAYER_DEBUG_AWARD, new PlayerAwardRequest { AwardDict = new() { [type] = amount }, NotifyClient = true }, null);
        game.Run(0.5);
    }

    [Fact]
    public void A_change_of_rank_ends_with_the_stars_that_the_player_has()
    {
        Win(PlayerItemType.Score, 2);
        var panel = Scenes.Find<RankChangePanel>()!;
        Assert.Equal((1, 1, 0, 2), (panel.PreRank, panel.CurRank, panel.PreScore, panel.CurScore));
        game.Run(2);
        // This click comes too early and must be ignored; the same click one second later closes
        // the panel.
        panel.myCloseBtn.Click();
        Assert.True(panel.Obj.Active);
        game.Run(1);
        panel.myCloseBtn.Click();
        Assert.False(panel.Obj.Active);

        // Ranks and scores before and after, the stars that are lit, their places, and the number beside the big star.
        foreach (var (preRank, rank, preScore, score, lit, places, many) in new[]
                 {
                     (1, 1, 0, 2, 2, 3, ""), (1, 2, 3, 4, 1, 3, ""), (2, 1, 4, 2, 2, 3, ""), (7, 7, 28, 26, 1, 5, ""),
                     (12, 12, 55, 56, 0, 0, "x6"), (12, 12, 61, 62, 0, 0, "x12"), (12, 12, 62, 61, 0, 0, "x11"),
                 })
        {
            // A rank's stars start again from one: with three places in rank 1, score 4 is the
            // first star of rank 2.
            RankChangePanel.Popup(preRank, rank, preScore, score);
            game.Run(3.5);
            // In the rows for rank 12 one big star replaces the places, and its number is the
            // score less 50, so 56 gives x6 and 62 gives x12.
            var isMany = panel.myBigStar.ActiveInTree;
            Assert.Equal((lit, places, many), (panel.myStars.Count(star => star.ActiveInTree), panel.myStarBgs.Count(place => place.ActiveInTree), isMany ? panel.myBigStarCount.Content : ""));
            Assert.Equal(LanguageManager.Instance.GetText($"rank_{rank}"), panel.RankName.Content);
            panel.myCloseBtn.Click();
        }
        Assert.Empty(game.Errors);
    }
}
