/*
 * Checks which events the recorders of kills and mines raise, and what the score classes keep when
 * they are cloned. The two recorders treat an unknown character differently on update, so their
 * expectations can't be exchanged. The clones show the limits of the compact format, where some
 * fields are shortened or left out.
 */
using Common;

namespace RulesTests;

public class ScoreTests
{
    [Fact]
    public void Recorders_raise_an_event_for_each_change()
    {
        List<string> events = [];
        var kills = new PlayerKillRecorder();
        kills.OnGameDataAdd += data => events.Add($"add {data.CharacterId}");
        kills.OnGameDataUpdated += (before, data) => events.Add($"update {before.Score} {data.Score}");
        kills.OnGameDataRemove += id => events.Add($"remove {id}");
        kills.AddGameData(new() { CharacterId = 1, Score = 3 });
        // Adding a known character raises no event and doesn't replace its data: the update that
        // follows reports 3, not 4, as the score before.
        kills.AddGameData(new() { CharacterId = 1, Score = 4 });
        kills.UpdateGameData(new() { CharacterId = 1, Score = 5 });
        // An update for the unknown character 2 raises neither an add nor an update event, but its
        // removal is reported. After ClearListener the removal of 1 goes unheard.
        kills.UpdateGameData(new() { CharacterId = 2 });
        kills.RemoveGameData(2);
        kills.ClearListener();
        kills.RemoveGameData(1);
        Assert.Equal(["add 1", "update 3 5", "remove 2"], events);

        events.Clear();
        var mines = new PlayerMineRecorder();
        mines.OnDataAdd += data => events.Add($"add {data.CharacterId}");
        mines.OnDataUpdate += data => events.Add($"update {data.CharacterId}");
        mines.AddData(new() { CharacterId = 1, MineCount = 3, Faction = 1 });
        mines.UpdateData(new() { CharacterId = 2, MineCount = 4, Faction = 1 });
        mines.UpdateData(new() { CharacterId = 3, MineCount = 5 });
        Assert.Equal(["add 1", "update 2", "update 3"], events);
        // Updates also store characters that weren't added before: 3 + 4 = 7 for faction 1.
        // Character 3 has no faction and isn't counted.
        Assert.Equal(7, mines.GetFactionMine(1));
    }

    [Fact]
    public void Scores_are_serialized_in_a_few_bytes()
    {
        var scores = new FactionScore();
        scores.UpdateFactionScore(-1, 40);
        Assert.Equal(40, ((FactionScore)scores.Clone()!).GetFactionScore(-1));
        var data = (CharacterGameData)new CharacterGameData { CharacterId = 9, Faction = -1, KillCount = 5, Score = 70000 }.Clone()!;
        // The score keeps its low 16 bits, 70000 - 65536 = 4464, and the kill count isn't
        // transmitted. The negative faction survives.
        Assert.Equal((9, -1, 0, 4464), (data.CharacterId, data.Faction, data.KillCount, data.Score));
        var places = new PlayerGameData { GameClassId = 10 };
        places.RankCount[11] = 3;
        Assert.Equal(3, ((PlayerGameData)places.Clone()!).RankCount[11]);
    }
}
