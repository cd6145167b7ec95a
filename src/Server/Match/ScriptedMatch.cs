using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>Buttons that a tool can press for a toy.</summary>
public enum ToyButton { Attack, Throw, Trick, Dodge, Action }

/// <summary>
/// A running match that a tool controls between the steps of the server. Toys stand where the tool puts them and only do what it tells
/// them. Everything that follows from that happens as in any other match.
/// </summary>
public sealed class ScriptedMatch
{
    /// <summary>How long a button is held.</summary>
    const float PressSeconds = 0.1f;

    readonly Match match;
    readonly MatchPlayer localPlayer;
    readonly Action<Action> runAsServer;
    bool hasReservedSeat;

    /// <param name="localPlayer">The only human player. Their client joins when everything is prepared.</param>
    /// <param name="runAsServer">Runs an action in the context of the server.</param>
    internal ScriptedMatch(Match match, MatchPlayer localPlayer, Action<Action> runAsServer)
    {
        (this.match, this.localPlayer, this.runAsServer) = (match, localPlayer, runAsServer);
        (match.IsTeamOnly, match.Game.IsPrivate) = (true, true);
        match.Robots.Behaviour = RobotBehaviour.Rest;
        (match.Game.Started, match.Game.StartTime) = (true, TimeManager.Instance.GetTime());
    }

    public Game Game => match.Game;

    /// <summary>Adds a toy. The first one belongs to the player.</summary>
    public CharacterEntity AddToy(GamePlayerInfo info, Vector3 pos, Quaternion rot)
    {
        var player = localPlayer;
        runAsServer(() =>
        {
            if (localPlayer.Character == null) AssignToPlayer(info);
            else player = match.Seats.Reserve(info, null, info.Faction);
            match.Seats.SpawnCharacter(player);
            match.Movement.SetPos(player.Character!, match.Movement.Ground.FindNearestWalkable(pos, match.Game.NavMask));
            player.Character!.Rot = rot;
        });
        return player.Character!;
    }

    void AssignToPlayer(GamePlayerInfo info) =>
        (localPlayer.Info.CharacterClassId, localPlayer.Info.Faction) = (info.CharacterClassId, info.Faction);

    /// <summary>Adds a participant who is still choosing a toy, and takes the match back to the time before its start.</summary>
    public void ReserveSeat(GamePlayerInfo info) => runAsServer(() =>
    {
        if (!hasReservedSeat) AssignToPlayer(info);
        else match.Seats.AnnouncePlayer(match.Seats.Reserve(info, null, info.Faction));
        hasReservedSeat = true;
        (match.Game.Started, match.Game.StartTime) = (false, 0);
    });

    /// <returns>Null for an unknown class.</returns>
    public GameEntity? Add(int classId, Vector3 pos, Quaternion rot)
    {
        GameEntity? entity = null;
        runAsServer(() =>
        {
            entity = EntityFactory.Create(match.Game, classId, pos, rot);
            if (entity != null) match.Add(entity);
        });
        return entity;
    }

    public void Equip(CharacterEntity toy, int weaponClass)
    {
        if (Add(weaponClass, toy.Pos, toy.Rot) is WeaponEntity weapon)
            runAsServer(() => match.Execute(() => match.Holding.Equip(toy, weapon)));
    }

    public void AddToBag(CharacterEntity toy, int itemClass)
    {
        if (Add(itemClass, toy.Pos, toy.Rot) is ItemEntity item)
            runAsServer(() => match.Execute(() => match.Inventory.AddToBag(toy, item)));
    }

    /// <summary>Makes a toy put away its weapon, and take out the spare one if there is one.</summary>
    public void Switch(CharacterEntity toy) => runAsServer(() => match.Execute(() => match.Holding.Switch(toy)));

    /// <summary>Makes a toy run in the direction that it faces.</summary>
    public void Run(CharacterEntity toy) =>
        runAsServer(() => match.Execute(() => match.Movement.Walk(toy, Space.ToDirection(toy.Rot))));

    public void InvitePlayer() => runAsServer(() => Matches.Invite(localPlayer));

    // ---- events, with delays in seconds from now

    /// <param name="duration">Seconds after which the action is stopped; null to let it end on its own.</param>
    public void Start(float delay, GameEntity entity, ActionEntity action, float? duration = null)
    {
        After(delay, () => match.Actions.Start((ActingEntity)entity, action));
        if (duration is { } seconds) After(delay + seconds, () => match.Actions.Stop((ActingEntity)entity, action));
    }

    public void Start(float delay, GameEntity entity, int statusId, GameEntity? source) =>
        After(delay, () => match.Statuses.Start(statusId, (ActingEntity)entity, source));

    /// <param name="rot">Null to aim automatically.</param>
    public void Press(float delay, CharacterEntity toy, ToyButton button, Quaternion? rot)
    {
        var isAimed = rot != null;
        After(delay, () => Press(toy, button, rot ?? toy.Rot, isAimed));
        if (button == ToyButton.Attack) After(delay + PressSeconds, () => match.Buttons.AttackUp(toy, rot ?? toy.Rot, isAimed));
    }

    void Press(CharacterEntity toy, ToyButton button, Quaternion rot, bool isAimed)
    {
        switch (button)
        {
            case ToyButton.Attack: match.Buttons.AttackDown(toy, rot, isAimed); break;
            case ToyButton.Throw: match.Buttons.Throw(toy, rot, isAimed); break;
            case ToyButton.Action: match.Mechanics.Devices.Operate(toy); break;
            default: match.Buttons.Skill(toy, button - ToyButton.Trick, rot, isAimed: isAimed); break;
        }
    }

    void After(float delay, Action work) =>
        runAsServer(() => match.Scheduler.At(TimeManager.Instance.GetTime() + (long)(delay * 1000), "scripted action", work));
}
