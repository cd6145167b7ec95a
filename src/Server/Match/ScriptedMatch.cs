using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>What a toy can be told to press.</summary>
public enum ToyButton { Attack, Throw, Trick, Dodge, Action }

/// <summary>
/// A running match that a tool arranges between the server's steps: toys stand where it puts them, and do nothing but what it says. All
/// that comes of that happens as in any other match.
/// </summary>
public sealed class ScriptedMatch
{
    /// <summary>For so many seconds a button is held.</summary>
    const float PressSeconds = 0.1f;

    readonly Match match;
    readonly MatchPlayer localPlayer;
    readonly Action<Action> act;
    bool isAnybodyExpected;

    /// <param name="own">The only person in it. His client comes when all is arranged.</param>
    /// <param name="act">Does something as the server.</param>
    internal ScriptedMatch(Match match, MatchPlayer own, Action<Action> act)
    {
        (this.match, this.localPlayer, this.act) = (match, own, act);
        (match.IsTeamOnly, match.Game.IsPrivate) = (true, true);
        match.Robots.Behaviour = RobotBehaviour.Rest;
        (match.Game.Started, match.Game.StartTime) = (true, TimeManager.Instance.GetTime());
    }

    public Game Game => match.Game;

    /// <summary>Puts a toy somewhere. The first one is the player's own.</summary>
    public CharacterEntity AddToy(GamePlayerInfo seat, Vector3 place, Quaternion look)
    {
        var player = localPlayer;
        act(() =>
        {
            if (localPlayer.Character == null) AssignToPlayer(seat);
            else player = match.Seats.Reserve(seat, null, seat.Faction);
            match.Seats.SpawnCharacter(player);
            match.Movement.SetPos(player.Character!, match.Movement.Ground.FindNearestWalkable(place, match.Game.NavMask));
            player.Character!.Rot = look;
        });
        return player.Character!;
    }

    /// <summary>The player himself plays this toy, on this side.</summary>
    void AssignToPlayer(GamePlayerInfo seat) => (localPlayer.Info.CharacterClassId, localPlayer.Info.Faction) = (seat.CharacterClassId, seat.Faction);

    /// <summary>Keeps a seat for somebody who still chooses his toy. Then the match hasn't begun.</summary>
    public void ReserveSeat(GamePlayerInfo seat) => act(() =>
    {
        if (!isAnybodyExpected) AssignToPlayer(seat);
        else match.Seats.AnnouncePlayer(match.Seats.Reserve(seat, null, seat.Faction));
        isAnybodyExpected = true;
        (match.Game.Started, match.Game.StartTime) = (false, 0);
    });

    /// <returns>None for an unknown class.</returns>
    public GameEntity? Add(int classId, Vector3 place, Quaternion look)
    {
        GameEntity? thing = null;
        act(() =>
        {
            thing = EntityFactory.Create(match.Game, classId, place, look);
            if (thing != null) match.Add(thing);
        });
        return thing;
    }

    public void Equip(CharacterEntity toy, int weaponClass)
    {
        if (Add(weaponClass, toy.Pos, toy.Rot) is WeaponEntity weapon)
            act(() => match.Execute(() => match.Holding.Equip(toy, weapon)));
    }

    /// <summary>Lets a toy put away what it holds.</summary>
    public void Switch(CharacterEntity toy) => act(() => match.Execute(() => match.Holding.Switch(toy)));

    /// <summary>Lets a toy run where it looks.</summary>
    public void Run(CharacterEntity toy) =>
        act(() => match.Execute(() => match.Movement.Walk(toy, Space.ToDirection(toy.Rot))));

    /// <summary>The player's client may come.</summary>
    public void InvitePlayer() => act(() => Matches.Invite(localPlayer));

    // ---- what happens, in so many seconds from now

    /// <param name="length">After so many seconds it ends; none for whenever it does by itself.</param>
    public void Start(float wait, GameEntity entity, ActionEntity action, float? length = null)
    {
        After(wait, () => match.Actions.Start((ActingEntity)entity, action));
        if (length is { } seconds) After(wait + seconds, () => match.Actions.Stop((ActingEntity)entity, action));
    }

    public void Start(float wait, GameEntity entity, int status, GameEntity? source) =>
        After(wait, () => match.Statuses.Start(status, (ActingEntity)entity, source));

    /// <param name="look">None for where the button itself aims.</param>
    public void Press(float wait, CharacterEntity toy, ToyButton button, Quaternion? look)
    {
        var isAimed = look != null;
        After(wait, () => Press(toy, button, look ?? toy.Rot, isAimed));
        if (button == ToyButton.Attack) After(wait + PressSeconds, () => match.Buttons.AttackUp(toy, look ?? toy.Rot, isAimed));
    }

    void Press(CharacterEntity toy, ToyButton button, Quaternion look, bool isAimed)
    {
        switch (button)
        {
            case ToyButton.Attack: match.Buttons.AttackDown(toy, look, isAimed); break;
            case ToyButton.Throw: match.Buttons.Throw(toy, look, isAimed); break;
            case ToyButton.Action: match.Mechanics.Devices.Operate(toy); break;
            default: match.Buttons.Skill(toy, button - ToyButton.Trick, look); break;
        }
    }

    void After(float wait, Action work) =>
        act(() => match.Scheduler.At(TimeManager.Instance.GetTime() + (long)(wait * 1000), "what was arranged", work));
}
