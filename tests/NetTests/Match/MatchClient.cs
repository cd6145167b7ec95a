/*
 * Plays the part of a game client without a screen: it builds its own Game from the match's pushes
 * and sends requests to the match. The constructor needs a LobbyStartGameMsg that the player has
 * already had; Enter then connects with its cookie and waits until the match is known. Each push
 * goes through Take, which first moves the clock, and with it the running actions, and then
 * changes Game, the action runner, the collision map and the puppets. Between pushes Frame, called
 * by the player's Updated event, moves the puppets and lets overdue actions end.
 */
using System.Numerics;
using Common;
using KeelNetClient;
using Server;

namespace NetTests;

/// <summary>A link player in a match: keeps its record as a client does, but shows nothing.</summary>
sealed class MatchClient
{
    readonly LinkPlayer player;
    readonly KeelNetwork link;
    readonly int managerHandle, cookie;
    /// <summary>
    /// Built anew with Game at each GameStartMsg; null before the first one.
    /// </summary>
    CollisionMap? ground;
    ActionRunner? deeds;
    /// <summary>
    /// The latest server time that a push has brought, in milliseconds; 0 until the first. SetClock
    /// doesn't let it go back.
    /// </summary>
    long now;
    /// <summary>
    /// Smoothed lag of the time in pushes behind the local clock; null until the first push that
    /// carries a time.
    /// </summary>
    float? clockBehind;
    bool isIn;

    /// <summary>Where the player runs, and how fast he could when he began.</summary>
    (Vector3 Dir, int Speed)? walk;

    public MatchClient(LinkPlayer player)
    {
        this.player = player;
        var start = player.Told<LobbyStartGameMsg>().Last();
        (managerHandle, cookie) = (start.ManagerHandle, start.Cookie);
        link = player.NewLink(start.Port, Take);
        player.Updated += Frame;
    }

    /// <summary>Presses start and follows into the match.</summary>
    public static MatchClient Start(LinkPlayer player, int mode = 10)
    {
        // An old LOBBY_GAME_START would end the wait below at once and give the new client an
        // outdated cookie.
        player.Pushed.Clear();
        Assert.Equal(0, player.StartGame(mode));
        player.Until(() => player.Pushed.Any(push => push.Type == MsgType.LOBBY_GAME_START));
        var client = new MatchClient(player);
        client.Enter();
        return client;
    }

    /// <summary>All are there before the first one starts, and so they play together.</summary>
    public static List<MatchClient> StartAll(IEnumerable<LinkPlayer> players, int mode = 10) =>
        players.ToList().ConvertAll(player => Start(player, mode));

    /// <summary>Connects, for the first time or again, and waits until it knows the match.</summary>
    public void Enter()
    {
        Me = null;
        // Reset before connecting, or the wait below would end at once on a second visit.
        isIn = false;
        Assert.Equal(0, Connect());
        player.Until(() => isIn);
    }

    /// <summary>Takes the toy that the player has in the lobby, where a mode lets him choose.</summary>
    public void Choose()
    {
        // The toy may have come with the entry already, and then there is nothing to choose.
        if (Me != null) return;
        Assert.Equal(0, Ask(ReqType.GAME_CHANGE_CHARACTER_END, new BoolRequest { Val = true }).Code);
        player.Until(() => Me != null);
    }

    public LinkPlayer Player => player;
    public Game Game { get; private set; } = null!;
    public int Handle { get; private set; }
    public CharacterEntity? Me { get; private set; }
    public bool IsConnected => link.Connected;

    /// <summary>His toy as others know it: the server, or another client.</summary>
    public CharacterEntity ToyIn(Game game) => game.Find<CharacterEntity>(Me!.Id)!;

    /// <summary>Milliseconds by which he says that his requests are older than they are.</summary>
    public long Lie { get; set; }

    /// <summary>The characters where this client shows them.</summary>
    public Dictionary<int, Puppet> Puppets { get; } = [];
    public Puppet Own => Puppets[Me!.Id];

    /// <summary>Records that the running actions would have refused: there should be none.</summary>
    public List<string> Refused { get; } = [];

    /// <summary>All that the match has pushed.</summary>
    public List<(int Type, MessageData? Data)> Pushed { get; } = [];

    public IEnumerable<T> Told<T>() where T : MessageData => Pushed.Select(push => push.Data).OfType<T>();

    /// <summary>Shows the cookie on a new link.</summary>
    public int Connect(int? otherCookie = null)
    {
        link.Close();
        link.Connect(null);
        player.Until(() => link.Connected);
        // Goes to the manager's handle: the match's own comes only with GameStartMsg.
        return Ask(managerHandle, ReqType.GAMA_CONNECT, new IntArrayRequest { ValArray = [player.Id, otherCookie ?? cookie] }).Code;
    }

    public void Leave() => link.Close();

    /// <summary>Leaves for good.</summary>
    public void End()
    {
        link.Close();
        player.Forget(link);
        // Without this the player's updates would go on running this client beside a newer one.
        player.Updated -= Frame;
    }

    public (int Code, ResponseData? Reply) Ask(int request, RequestData data) => Ask(Handle, request, data);

    public (int Code, ResponseData? Reply) Ask(int handle, int request, RequestData data)
    {
        (int Code, ResponseData? Reply)? answer = null;
        // The callback runs while Until lets time pass, so answer is a nullable tuple that turns
        // non-null with the reply, whatever its code.
        Send(handle, request, data, (reply, code) => answer = (code, reply));
        player.Until(() => answer != null);
        return answer!.Value;
    }

    public void Send(int request, RequestData data, Action<ResponseData?, int>? answered = null) => Send(Handle, request, data, answered);

    public void Walk(Vector3 dir)
    {
        // While the puppet is led, a walk is neither shown nor sent.
        if (Own.IsLed) return;
        // The speed is kept so that KeepPace can see when it changes and ask again.
        walk = (dir, Me!.GetSpeed(rush: false));
        // The puppet walks before the server has answered; a refusal ends that walk again, and an
        // agreement brings the clock and the action to the record.
        Send(ReqType.GAME_MOVE, Own.Walk(dir), (reply, code) =>
        {
            if (code != 0)
            {
                Own.End();
                return;
            }
            var begun = (ActionResponse)reply!;
            CatchUp(begun.NowTime);
            Start(Me!.Id, begun.Action!);
        });
    }

    public void Stop()
    {
        // Forgotten even when the puppet is led, or KeepPace could take the walk up again later.
        walk = null;
        if (!Own.IsLed) Send(ReqType.GAME_STOP, Own.Stop());
    }

    /// <summary>
    /// Stamps game requests with the server time as this client knows it. With a local time of
    /// 10000, a lag of 50 and a Lie of 200 the request says 9750.
    /// </summary>
    void Send(int handle, int request, RequestData data, Action<ResponseData?, int>? answered)
    {
        // A client's clock runs behind by the way of the messages.
        if (data is GameRequestData game) game.Time = TimeManager.Instance.GetTime() - (long)(clockBehind ?? 0) - Lie;
        link.RPC(handle, request, data, (reply, code) => answered?.Invoke(reply as ResponseData, code));
    }

    /// <summary>
    /// Brings one push into the record. Arms that name a type test it, the others go by the
    /// message's class alone, and what none of them takes goes to ModeRecords.
    /// </summary>
    void Take(int type, MessageData? message)
    {
        Pushed.Add((type, message));
        // Comes before the message itself: what had to end by its time must be over when its
        // change is made.
        if (message is GameMessageData game) SetClock(game.NowTime);
        switch (type, message)
        {
            case (_, GameStartMsg start):
                Game = start.TargetGame!;
                Handle = start.Handle;
                ground = new CollisionMap(Game.Info.Map!);
                deeds = new ActionRunner(Game);
                Puppets.Clear();
                Me = null;
                break;
            // Only added here; Hold waits for GAME_START_COMPLETE, because actions may concern
            // entities that come later.
            case (MsgType.GAME_ENTITY_ADD, EntityListAppearMsg list): list.EntityList.ForEach(entity => Add(entity!)); break;
            case (MsgType.GAME_START_COMPLETE, GameIntMsg own):
                Me = Game.Find<CharacterEntity>(own.Val);
                isIn = true;
                Game.GridTerrain?.Apply();
                foreach (var entity in Game.EntityDict.Values) Hold(entity);
                foreach (var character in Game.GetEntities<CharacterEntity>()) Show(character);
                break;
            case (_, EntityAppearMsg { Entity: var entity }):
                // Me has to be set before Show, which compares with it to tell the own puppet from
                // the others.
                if (type == MsgType.GAME_ME_CHARACTER_CREATE) Me = (CharacterEntity)entity!;
                Appear(entity!);
                if (entity is CharacterEntity newcomer) Show(newcomer);
                break;
            case (_, PlayerListMsg players): players.PlayerList.ForEach(player => Game.Players[player!.PlayerId] = player); break;
            case (_, EntitySpawnMsg spawn): Appear(spawn.Entity!); break;
            case (_, EntityDisappearMsg gone):
                ground!.Remove(Game.GetEntity(gone.EntityId)!);
                deeds!.EndAll(Game.GetEntity(gone.EntityId), now);
                Game.RemoveEntity(gone.EntityId);
                Puppets.Remove(gone.EntityId);
                break;
            case (_, GridTerrainEntityListAppearMsg cells): Game.GridTerrain!.AddGrid(cells.EntityList); break;
            case (_, GameGridTerrainUpdatedMsg cells): Game.GridTerrain!.UpdateGrid(cells.UpdatedDict); break;
            case (_, GameGridTerrainClearListMsg cells): Game.GridTerrain!.ClearGrid(cells.ClearList); break;
            case (_, DropEntityMsg drop): drop.EntityList.ForEach(entity => Appear(entity!)); break;
            case (_, TouchItemMsg touch):
                var item = Find<ItemEntity>(touch.ItemId);
                // Run as of the push's time, because the local clock differs from it and times
                // taken from that would not match the server's.
                TimeManager.Instance.RunAsOf(now, () => item.Touch(Find<CharacterEntity>(touch.CharacterId)));
                // ConsumeUse stands first so that it runs at each touch, even for items that
                // clients don't remove themselves.
                if (item.ConsumeUse() && item.IsRemovedByClients) Game.RemoveEntity(item.Id);
                break;
            case (_, FixPosMsg fix): Puppets[fix.EntityId].Put(fix.Pos); break;
            case (MsgType.GAME_WAIT_COUNT_DOWN, GameLongMsg wait): Game.WaitCountTime = wait.Val; break;
            case (MsgType.GAME_WAIT_END, _): (Game.Started, Game.StartTime) = (true, now); break;
            case (_, SkillActionMsg skill):
                Add(skill.Skill!);
                Start(skill.EntityId, skill.Action!);
                break;
            case (_, ActionWithEntityMsg with):
                Add(with.Entity!);
                Start(with.EntityId, with.Action!);
                break;
            case (_, ActionMsg action): Start(action.EntityId, action.Action!); break;
            case (_, ActionListMsg list): StartAll(list.EntityIdList, list.ActionList); break;
            case (_, SwitchWeaponMsg change): StartAll(change.EntityIdList, change.ActionList); break;
            case (_, ActionEndMsg end): End(end.EntityId, end.EndInfo!); break;
            case (_, HitMsg hit):
                // The push carries only the skill's class and the step's index; the kind of hit is
                // looked up in the skill.
                var step = (HitInfo)SkillInfo.Find(hit.SkillClassId)!.TriggerList[hit.HitIndex]!;
                Hit(hit.SourceId, hit.TargetId, step.HitType, hit.DamageValue, hit.ActionList, isSimple: false);
                break;
            case (_, SimpleHitMsg hit):
                Hit(hit.SourceId, hit.TargetId, hit.HitType, hit.DamageValue, hit.ActionList, isSimple: true);
                break;
            case (_, GameDataAddMsg { CharacterGameData: { } data }): Game.PlayerKillRecorder.AddGameData(data); break;
            case (_, GameDataUpdateMsg update):
                foreach (var data in update.CharacterGameDataList) Game.PlayerKillRecorder.UpdateGameData(data!);
                break;
            case (MsgType.GAME_PHASE_START_TIME, GameLongMsg since): Game.PhaseStartTime = since.Val; break;
            case (_, GameDataCountsMsg counts): Game.PlayerKillRecorder.SetCounts(counts); break;
            case (_, WeaponBulletMsg shot): Find<WeaponWithBulletEntity>(shot.WeaponId).Bullet = shot.Bullet; break;
            case (_, WeaponEnegyMsg blow):
                var dryer = Find<WeaponChargeEntity>(blow.WeaponId);
                (dryer.Enegy, dryer.EnegyUpdateTime) = (blow.Enegy, now);
                break;
            case (_, BreakShieldMsg guard):
                TimeManager.Instance.RunAsOf(now, () => Find<WeaponShieldEntity>(guard.WeaponId).SetShieldQuality(guard.Quality));
                break;
            case (_, SweepRobotRestartMoveMsg drive):
                var machine = Find<SweepRobotEntity>(drive.Id);
                machine.StartTime = drive.StartTime;
                machine.StartAnimTime = drive.StartAnimTime;
                machine.Speed = drive.Speed;
                break;
            case (_, FactionScoreUpdateMsg score): Game.FactionScoreRecorder.UpdateFactionScore(score.Faction, score.Score); break;
            case (_, SetExpMsg exp): TimeManager.Instance.RunAsOf(now, () => Find<CharacterEntity>(exp.CharacterId).SetExp(exp.Exp)); break;
            case (_, CharacterReliveMsg back): Relive(Find<CharacterEntity>(back.CharacterId), back.Pos); break;
            case (_, ResetMatchMsg reset):
                foreach (var (id, place) in reset.CharacterList.Zip(reset.PosList))
                {
                    deeds!.Refresh(Find<CharacterEntity>(id), now);
                    Puppets[id].End();
                    Puppets[id].Return(place);
                }
                break;
            default: ModeRecords.Follow(Game, type, message, now); break;
        }
    }

    /// <summary>
    /// Takes over the time of a push and follows the lag by a tenth of each change: 50 before and
    /// 70 now give 52. One late message thus shifts the request times only a little.
    /// </summary>
    void SetClock(long time)
    {
        Assert.True(time >= now, "The time runs backwards.");
        now = time;
        var behind = TimeManager.Instance.GetTime() - now;
        clockBehind = clockBehind is { } before ? before + (behind - before) * 0.1f : behind;
        CatchUp(now);
    }

    /// <summary>
    /// Brings the record up to the given time: first the actions, then the puppets, then whatever
    /// has fallen down.
    /// </summary>
    void CatchUp(long time)
    {
        // While it enters, what its entities do may concern others that are still to come.
        if (!isIn) return;
        deeds!.AdvanceTo(time);
        foreach (var puppet in Puppets.Values) puppet.CatchUp();
        // A copy, because ending a fall may change the entities while they are gone through.
        foreach (var item in Game.GetEntities<ItemEntity>().ToList()) Land(item, time);
    }

    /// <summary>Nobody is told when something has fallen down: one sees it.</summary>
    void Land(ItemEntity item, long time)
    {
        // A move with a TargetObj of 1 or more is left alone; only one to a fixed place is worked
        // out here.
        if (item.ActionHandler!.Find<ItemMoveActionEntity>() is not { TargetObj: < 1 } fall) return;
        // A way of 3 at a speed of 6 takes 0.5, so the fall ends 500 milliseconds after its
        // StartTime.
        var length = Vector3.Distance(fall.StartPos, fall.TargetPos) / fall.Speed;
        if (time >= fall.StartTime + ActionRunner.ToMilliseconds(length)) deeds!.End(item, fall, time);
    }

    /// <summary>Does what running actions do that doesn't travel with their entity.</summary>
    static void Hold(GameEntity entity)
    {
        if (entity is CharacterEntity character) Formula.CALC_PROP(character);
        if (entity is ActingEntity { ActionHandler: { } handler } acting)
            foreach (var action in handler.Actions) action!.Hold(acting);
    }

    void Add(GameEntity entity)
    {
        Game.AddEntity(entity);
        ground!.Add(entity);
    }

    void Appear(GameEntity entity)
    {
        Add(entity);
        Hold(entity);
    }

    void Relive(CharacterEntity toy, Vector3 place)
    {
        toy.Hp = CharacterEntity.FullHp;
        // FindAll makes a list of its own, so the loop can end actions while Actions changes.
        var falls = toy.ActionHandler!.Actions.FindAll(action => action!.ActionType is MyActionType.Die or MyActionType.Fall);
        foreach (var fall in falls) deeds!.End(toy, fall!, now);
        Puppets[toy.Id].Return(place);
        (Game as GameTeamC4)?.AddReliveTime(toy);
    }

    /// <summary>
    /// Replaces any older puppet of this character and gives it the actions already running, so a
    /// newcomer is shown in the middle of what it does.
    /// </summary>
    void Show(CharacterEntity character)
    {
        var puppet = Puppets[character.Id] = new Puppet(character, ground!, character == Me);
        foreach (var action in character.ActionHandler!.Actions) puppet.Follow(action!);
    }

    /// <summary>A client runs on as fast as its toy can now.</summary>
    void KeepPace(CharacterEntity me)
    {
        // Walking again stores the new speed, so this asks once per change and not at each frame.
        if (walk is { } own && own.Speed != me.GetSpeed(rush: false)) Walk(own.Dir);
    }

    /// <summary>
    /// The 300 milliseconds let a push that is merely late come first: at a local time of 10000 and
    /// a lag of 50, the record is brought up to 9650. Before the first timed push there is no lag
    /// to reckon with.
    /// </summary>
    void Frame()
    {
        // After a silence things end by the clock.
        if (now != 0) CatchUp(TimeManager.Instance.GetTime() - (long)clockBehind! - 300);
        if (Me != null && Own.IsMoving) KeepPace(Me);
        foreach (var puppet in Puppets.Values)
        {
            if (!puppet.IsMoving) continue;
            var others = Puppets.Values.Where(other => other != puppet);
            Vector3[] bodies = [.. others.Select(other => new Vector3(other.Pos.X, other.Pos.Z, 0.3f))];
            puppet.Frame(1f / PracticeServer.StepsPerSecond, bodies);
        }
    }

    T Find<T>(int id) where T : GameEntity => Game.Find<T>(id)!;

    /// <summary>Does what a record says, and looks whether the table of exclusions allows it.</summary>
    void Start(int entityId, ActionEntity action)
    {
        var entity = Find<ActingEntity>(entityId);
        var other = entity.ActionHandler!.Actions.Find(running =>
            StateMutexManager.Instance.GetBehaviour(running!.ActionType, action.ActionType) == ActionBehaviour.Discard);
        // Only noted: the action begins all the same, because the record has to follow the server.
        if (other != null) Refused.Add($"{entity.Info.ClassId}: {other.ActionType} refuses {action.ActionType}");
        // What the new action ends is shown first, so that the puppet drops the old before it
        // follows the new.
        foreach (var end in action.EndInfoList) ShowEnd(entity, end!);
        deeds!.Begin(entity, action);
        if (Puppets.TryGetValue(entityId, out var puppet)) puppet.Follow(action);
    }

    void StartAll(List<int> ids, List<ActionEntity?> actions)
    {
        foreach (var (id, action) in ids.Zip(actions)) Start(id, action!);
    }

    void End(int entityId, ActionEndInfo end)
    {
        // An end may come after its entity or its action has gone, and is then passed over.
        if (Game.Find<ActingEntity>(entityId) is not { } entity) return;
        var action = entity.ActionHandler!.Actions.Find(action => action!.Cookie == end.Cookie);
        if (action == null) return;
        // Comes before deeds.End, so that the entity already stands at the place given when the
        // action ends.
        ShowEnd(entity, end);
        deeds!.End(entity, action, now);
    }

    void ShowEnd(ActingEntity entity, ActionEndInfo end)
    {
        if (end is PosActionEndInfo place) entity.Pos = place.Pos;
        if (Puppets.TryGetValue(entity.Id, out var puppet)) puppet.End(end);
    }

    void Hit(int source, int target, HitType type, int value, List<ActionEntity?> actions, bool isSimple)
    {
        // The source may be unknown here and is then null; the target has to be known.
        var (from, to) = (Game.GetEntity(source), Game.GetEntity(target)!);
        if (isSimple) HitResolver.ApplyOtherHit(to, from, type, value);
        else HitResolver.ApplySkillHit(to, from, type, value);
        foreach (var action in actions) Start(target, action!);
    }
}
