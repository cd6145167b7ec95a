using System.Text.Json.Nodes;
using Base;
using Client;
using Common;
using Server;

namespace App;

/// <summary>
/// Plays a sample match on the practice server, where all takes its course. Besides what toys do by records they can press buttons and
/// suffer what has a number in status_list.json:
/// <code>
/// "Does": [ { "At": 0.5, "Press": "Attack" }, { "At": 1.2, "Press": "Throw", "Yaw": 90 }, { "At": 2, "Status": 21003, "By": "Tom" } ]
/// </code>
/// </summary>
static class ServerSampleMatch
{
    public static void Enter(SampleMatch sample, PracticeServer server, Action step)
    {
        var match = server.StartScriptedMatch(sample.Mode, MeManager.Instance.PlayerId);
        foreach (var (index, toy) in sample.Toys.Index()) Seat(match, toy, playerId: -1 - index);
        if (match.Game.Started) match.Game.StartTime -= (long)(sample.Played * 1000);
        foreach (var thing in sample.Things) thing.Id = match.Add(thing.ClassId, thing.Pos, thing.GetRotation())?.Id ?? 0;
        foreach (var (side, score) in sample.Scores.Index()) match.Game.FactionScoreRecorder.UpdateFactionScore(side, score);
        var reader = sample.Reader;
        // Whoever still chooses has nothing in the match yet.
        var present = sample.All.Where(thing => thing.Id > 0).ToList();
        foreach (var thing in present) reader.Fill(match.Game.GetEntity(thing.Id)!, thing.Has);

        match.InvitePlayer();
        for (var frame = 0; MeManager.MainGame is not { Applyed: true }; frame++)
        {
            if (frame > 300) throw new InvalidOperationException("The player doesn't get into the match.");
            step();
        }
        foreach (var toy in sample.Toys.Where(toy => toy.Runs)) match.Run((CharacterEntity)match.Game.GetEntity(toy.Id)!);
        foreach (var thing in present)
            foreach (var deed in thing.Does) ScheduleAction(match, reader, match.Game.GetEntity(thing.Id)!, deed);
    }

    static void Seat(ScriptedMatch match, SampleMatch.Toy toy, int playerId)
    {
        var seat = toy.CreatePlayerInfo(playerId);
        if (toy.Chooses)
        {
            // Who hasn't chosen has the toy that stands in his lobby.
            if (seat.CharacterClassId == 0) seat.CharacterClassId = Const.NOVICE_CHARACTER_CLASS_ID;
            match.ReserveSeat(seat);
            return;
        }
        var character = match.AddToy(seat, toy.Pos, toy.GetRotation());
        toy.Id = character.Id;
        match.Game.PlayerKillRecorder.GetGameData(character)!.Score = toy.Score;
        if (toy.SpareWeapon > 0)
        {
            match.Equip(character, toy.SpareWeapon);
            match.Switch(character);
        }
        if (toy.Weapon > 0) match.Equip(character, toy.Weapon);
    }

    static void ScheduleAction(ScriptedMatch match, SampleReader reader, GameEntity entity, JsonObject deed)
    {
        var at = ReadAndRemove<float?>("At") ?? 0;
        if (ReadAndRemove<ToyButton?>("Press") is { } button)
        {
            var yaw = ReadAndRemove<float?>("Yaw");
            match.Press(at, (CharacterEntity)entity, button, yaw == null ? null : Space.Rotation(0, yaw.Value, 0));
            return;
        }
        if (ReadAndRemove<int?>("Status") is { } status)
        {
            match.Start(at, entity, status, match.Game.GetEntity(ReadAndRemove<int?>("By") ?? 0));
            return;
        }
        var length = ReadAndRemove<float?>("For");
        match.Start(at, entity, (ActionEntity)reader.Read(deed, typeof(ActionEntity)), length);

        T? ReadAndRemove<T>(string name) => deed.Remove(name, out var value) ? (T)reader.Read(value!, typeof(T)) : default;
    }
}
