using System.Text.Json.Nodes;
using Base;
using Client;
using Common;
using Server;

namespace App;

/// <summary>
/// Plays a sample match on the practice server, which decides what happens. Besides starting actions given as records, toys can press
/// buttons and get statuses by their number in status_list.json:
/// <code>
/// "Does": [ { "At": 0.5, "Press": "Attack" }, { "At": 1.2, "Press": "Throw", "Yaw": 90 }, { "At": 2, "Status": 21003, "By": "Tom" } ]
/// </code>
/// </summary>
static class ServerSampleMatch
{
    public static void Enter(SampleMatch sample, PracticeServer server, Action step)
    {
        var match = server.StartScriptedMatch(sample.Mode, MeManager.Instance.PlayerId);
        foreach (var (index, toy) in sample.Toys.Index()) AddPlayer(match, toy, playerId: -1 - index);
        if (match.Game.Started) match.Game.StartTime -= (long)(sample.Played * 1000);
        foreach (var thing in sample.Things) thing.Id = match.Add(thing.ClassId, thing.Pos, thing.GetRotation())?.Id ?? 0;
        foreach (var (side, score) in sample.Scores.Index()) match.Game.FactionScoreRecorder.UpdateFactionScore(side, score);
        var reader = sample.Reader;
        // Skip players who are still choosing their toy, because they have no entity in the match yet.
        var present = sample.ToysAndThings.Where(thing => thing.Id > 0).ToList();
        foreach (var thing in present) reader.Fill(match.Game.GetEntity(thing.Id)!, thing.Has);

        match.InvitePlayer();
        for (var frame = 0; MeManager.MainGame is not { Applyed: true }; frame++)
        {
            if (frame > 300) throw new InvalidOperationException("The player couldn't enter the match in time.");
            step();
        }
        foreach (var toy in sample.Toys.Where(toy => toy.Runs)) match.Run((CharacterEntity)match.Game.GetEntity(toy.Id)!);
        foreach (var thing in present)
            foreach (var action in thing.Does) ScheduleAction(match, reader, match.Game.GetEntity(thing.Id)!, action);
        sample.ScheduleMessages();
    }

    static void AddPlayer(ScriptedMatch match, SampleMatch.Toy toy, int playerId)
    {
        var seat = toy.CreatePlayerInfo(playerId);
        if (toy.Chooses)
        {
            // Until players have chosen, they have the toy from their lobby. That is the first toy, unless the sample names another.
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
        foreach (var item in toy.Bag) match.AddToBag(character, item);
    }

    static void ScheduleAction(ScriptedMatch match, SampleReader reader, GameEntity entity, JsonObject action)
    {
        var delay = ReadAndRemove<float?>("At") ?? 0;
        if (ReadAndRemove<ToyButton?>("Press") is { } button)
        {
            var yaw = ReadAndRemove<float?>("Yaw");
            match.Press(delay, (CharacterEntity)entity, button, yaw == null ? null : Space.Rotation(0, yaw.Value, 0));
            return;
        }
        if (ReadAndRemove<int?>("Status") is { } status)
        {
            match.Start(delay, entity, status, match.Game.GetEntity(ReadAndRemove<int?>("By") ?? 0));
            return;
        }
        var duration = ReadAndRemove<float?>("For");
        match.Start(delay, entity, (ActionEntity)reader.Read(action, typeof(ActionEntity)), duration);

        T? ReadAndRemove<T>(string name) => action.Remove(name, out var value) ? (T)reader.Read(value!, typeof(T)) : default;
    }
}
