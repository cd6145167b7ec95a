/*
 * Checks how a Team gives out seats, picks its leader and lets members change places. Each test
 * starts with the same empty team and fills it through Add. A seat is a pair of a row's faction
 * and an index in that row, and a leader id of 0 means that nobody leads.
 */
using Common;

namespace RulesTests;

public class TeamTests
{
    /// <summary>
    /// Two rows of two seats, so the fifth member finds the team full.
    /// </summary>
    readonly Team team = new() { Id = 5, RowList = [new() { Faction = 1, PlayerCount = 2 }, new() { Faction = -1, PlayerCount = 2 }] };

    (int, int) Add(int id, int faction = -1, bool robot = false)
    {
        team.AddMember(new TeamPlayerInfo { PlayerId = id, IsRobot = robot }, faction, out var final, out var index);
        return (final, index);
    }

    [Fact]
    public void Seats_are_filled_in_order()
    {
        // Faction -1 is requested each time, yet the row of faction 1 fills up first. Index -1
        // means that no seat was left.
        Assert.Equal([(1, 0), (1, 1), (-1, 0), (-1, 1), (-1, -1)], Enumerable.Range(1, 5).Select(id => Add(id)));
        Assert.True(team.IsFull());
        Assert.Equal((1, 5), (team.TeamLeaderId, team.FindPlayerInfo(4)!.TeamId));
    }

    [Fact]
    public void A_player_without_a_seat_does_not_lead_the_team()
    {
        team.RowList.Clear();
        Add(1);
        Assert.Equal(0, team.TeamLeaderId);
    }

    [Fact]
    public void When_the_leader_leaves_the_next_person_leads()
    {
        Add(1);
        // The robot has been in the team longer than player 3 but is passed over, and it doesn't
        // lead even when it is the last one left.
        Add(2, robot: true);
        Add(3);
        team.RemoveMember(1);
        Assert.Equal(3, team.TeamLeaderId);
        team.RemoveMember(3);
        Assert.Equal(0, team.TeamLeaderId);
    }

    [Fact]
    public void Members_can_change_seats()
    {
        Add(1);
        Add(2);
        // Refused because the player sits there already. The next two fail for an unknown player
        // and for a faction without a row.
        Assert.False(team.Sit(1, 1, 0));
        Assert.False(team.Sit(9, -1, 1));
        Assert.False(team.Sit(1, 7, 0));
        Assert.True(team.Sit(1, -1, 1));
        // Player 1 moves from (-1, 1) to the seat of player 2 at (1, 1). Switching with oneself
        // succeeds and changes nothing.
        Assert.True(team.Switch(1, 2));
        Assert.True(team.Switch(1, 1));
        Assert.False(team.Switch(1, 9));
        team.FindPlayerInfo(1, out var row, out var index, out _);
        Assert.Equal((1, 1), (row!.Faction, index));

        var copy = (Team)team.Clone()!;
        Assert.Equal(JsonUtils.ToJson(team), JsonUtils.ToJson(copy));
    }
}
