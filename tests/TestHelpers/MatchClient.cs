/*
 * Plays one player's side of a match without graphics, so that its state can be compared with the
 * server's. The constructor reads the lobby's start message, and Enter connects and waits until
 * the match is complete. After that, OnMessage applies what the server pushes to the game, its
 * actions and the puppets, while Update moves the puppets and ends overdue actions between
 * messages. Both rely on the clock that SetClock keeps in now and clockDelay. Requests go out
 * through Send, and Ask also waits for the reply.
 */
using System.Numerics;
using Common;
using KeelNetClient;
using Server;

namespace TestHelpers;

/// <summary>A player's client in a match: it keeps the state of the match as a real client does, but displays nothing.</summary>
sealed class MatchClient
{
    readonly TestPlayer player;
    readonly KeelNetwork connection;
    readonly int managerHandle, cookie;
    CollisionMap? ground;
    ActionRunner? actionRunner;
    /// <summary>
    /// Server time of the latest timed message, in milliseconds. It is 0 until the first one
    /// arrives and never decreases.
    /// </summary>
    long now;
    /// <summary>
    /// Smoothed difference between the local clock and the time in messages, in milliseconds. Null
    /// until the first timed message.
    /// </summary>
    float? clockDelay;
    /// <summary>
    /// False from the start of Enter until GAME_START_COMPLETE. Meanwhile AdvanceTo does nothing.
    /// </summary>
    bool hasEntered;

    /// <summary>Direction of the current walk, and the toy's speed when it began.</summary>
    (Vector3 Dir, int Speed)? walk;

    /// <summary>
    /// The player must already have received a start message, or Last throws. The newest one
    /// counts, as a player can start several matches. This only prepares the connection; Enter
    /// opens it.
    /// </summary>
    public MatchClient(TestPlayer player)
    {
        this.player = player;
        var start = player.Received<LobbyStartGameMsg>().Last();
        (managerHandle, cookie) = (start.ManagerHandle, start.Cookie);
        connection = player.NewConnection(start.Port, OnMessage);
        player.Updated += Update;
    }

    /// <summary>Starts a match as the start button does, and enters it.</summary>
    public static MatchClient Start(TestPlayer player, int mode = 10)
    {
        // Without this, a start message from an earlier match would end the wait below at once.
        player.Pushed.Clear();
        Assert.Equal(0, player.StartGame(mode));
        player.Until(() => player.Pushed.Any(push => push.Type == MsgType.LOBBY_GAME_START));
        var client = new MatchClient(player);
        client.Enter();
        return client;
    }

    /// <summary>Starts a match with several players. All log in before the first one starts, so they play together.</summary>
    public static List<MatchClient> StartAll(IEnumerable<TestPlayer> players, int mode = 10) =>
        players.ToList().ConvertAll(player => Start(player, mode));

    /// <summary>Connects or reconnects, and waits until the whole match has arrived.</summary>
    public void Enter()
    {
        // Both are reset before connecting. On a reconnect, the old values would end the wait
        // before the match had arrived again.
        Me = null;
        hasEntered = false;
        Assert.Equal(0, Connect());
        player.Until(() => hasEntered);
    }

    /// <summary>In modes that let players choose a toy, confirms the one from the lobby.</summary>
    public void ConfirmToy()
    {
        // Me is already set if the match gave the player a toy on entering. Otherwise it arrives
        // later with GAME_ME_CHARACTER_CREATE.
        if (Me != null) return;
        Assert.Equal(0, Ask(ReqType.GAME_CHANGE_CHARACTER_END, new BoolRequest { Val = true }).Code);
        player.Until(() => Me != null);
    }

    public TestPlayer Player => player;
    public Game Game { get; private set; } = null!;
    public int Handle { get; private set; }
    public CharacterEntity? Me { get; private set; }
    public bool IsConnected => connection.Connected;

    /// <summary>Returns this player's toy as the server or another client knows it.</summary>
    public CharacterEntity ToyIn(Game game) => game.Find<CharacterEntity>(Me!.Id)!;

    /// <summary>How much older requests pretend to be, in milliseconds.</summary>
    public long FakeDelay { get; set; }

    /// <summary>The characters at the positions where this client shows them, by entity id.</summary>
    public Dictionary<int, Puppet> Puppets { get; } = [];
    /// <summary>
    /// Usable only while Me is set and has a puppet, thus not before Enter has finished or the toy
    /// is confirmed.
    /// </summary>
    public Puppet OwnPuppet => Puppets[Me!.Id];

    /// <summary>Actions from the server that a running action excludes. There should be none.</summary>
    public List<string> RefusedActions { get; } = [];

    /// <summary>All messages that the match has pushed.</summary>
    public List<(int Type, MessageData? Data)> Pushed { get; } = [];

    public IEnumerable<T> Received<T>() where T : MessageData => Pushed.Select(push => push.Data).OfType<T>();

    /// <summary>Opens a new connection and presents the match cookie.</summary>
    public int Connect(int? otherCookie = null)
    {
        // Closing first lets the same method serve for reconnecting. The request goes to the
        // manager's handle because the match's own handle only comes with GameStartMsg. Passing
        // otherCookie presents a different cookie from the one the lobby issued.
        connection.Close();
        connection.Connect(null);
        player.Until(() => connection.Connected);
        return Ask(managerHandle, ReqType.GAMA_CONNECT, new IntArrayRequest { ValArray = [player.Id, otherCookie ?? cookie] }).Code;
    }

    public void Disconnect() => connection.Close();

    /// <summary>Disconnects for good.</summary>
    public void Close()
    {
        // Unlike Disconnect, this also detaches the client from the player, so Update no longer
        // runs and Enter can't be used to return.
        connection.Close();
        player.RemoveConnection(connection);
        player.Updated -= Update;
    }

    public (int Code, ResponseData? Reply) Ask(int request, RequestData data) => Ask(Handle, request, data);

    /// <summary>
    /// Sends a request and waits for its reply. The answer is a nullable tuple, so that a reply
    /// with code 0 and no data still counts as an answer.
    /// </summary>
    public (int Code, ResponseData? Reply) Ask(int handle, int request, RequestData data)
    {
        (int Code, ResponseData? Reply)? answer = null;
        Send(handle, request, data, (reply, code) => answer = (code, reply));
        player.Until(() => answer != null);
        return answer!.Value;
    }

    public void Send(int request, RequestData data, Action<ResponseData?, int>? onReply = null) => Send(Handle, request, data, onReply);

    /// <summary>
    /// Moves the puppet at once and lets the server confirm later, so the client runs ahead of the
    /// server until the reply. A refusal stops the puppet again; a success starts the action that
    /// the server returned. While the puppet is being moved by force, the call has no effect.
    /// </summary>
    public void Walk(Vector3 dir)
    {
        if (OwnPuppet.IsForced) return;
        // UpdateWalk compares this speed with the current one to notice a change.
        walk = (dir, Me!.GetSpeed(rush: false));
        Send(ReqType.GAME_MOVE, OwnPuppet.Walk(dir), (reply, code) =>
        {
            if (code != 0)
            {
                OwnPuppet.StopMoving();
                return;
            }
            var response = (ActionResponse)reply!;
            // Actions that are over by the time of the reply must end first, or they could count
            // as excluding the new one.
            AdvanceTo(response.NowTime);
            StartAction(Me!.Id, response.Action!);
        });
    }

    public void Stop()
    {
        // Cleared even during a forced movement, when no request is sent, so that UpdateWalk
        // doesn't resume the walk afterwards.
        walk = null;
        if (!OwnPuppet.IsForced) Send(ReqType.GAME_STOP, OwnPuppet.Stop());
    }

    void Send(int handle, int request, RequestData data, Action<ResponseData?, int>? onReply)
    {
        // A client's clock lags behind by the time that messages take.
        if (data is GameRequestData game) game.Time = TimeManager.Instance.GetTime() - (long)(clockDelay ?? 0) - FakeDelay;
        // Replies come back through onReply, which may be null if the caller doesn't care. With a
        // local clock of 10000, a delay of 80 and a FakeDelay of 200, a game request is stamped
        // 9720.
        connection.RPC(handle, request, data, (reply, code) => onReply?.Invoke(reply as ResponseData, code));
    }

    /// <summary>
    /// Records the message, moves the clock to its time and only then applies it, so that its
    /// effects meet a state in which older actions have ended. Cases are tried from top to bottom,
    /// mostly by the type of the data; what none of them takes goes to ModeUpdates.
    /// </summary>
    void OnMessage(int type, MessageData? message)
    {
        Pushed.Add((type, message));
        if (message is GameMessageData game) SetClock(game.NowTime);
        switch (type, message)
        {
            case (_, GameStartMsg start):
                // A new game replaces the whole state, also on a reconnect, so the helpers bound
                // to the old game are rebuilt and the puppets dropped.
                Game = start.TargetGame!;
                Handle = start.Handle;
                ground = new CollisionMap(Game.Info.Map!);
                actionRunner = new ActionRunner(Game);
                Puppets.Clear();
                Me = null;
                break;
            case (MsgType.GAME_ENTITY_ADD, EntityListAppearMsg list): list.EntityList.ForEach(entity => Add(entity!)); break;
            case (MsgType.GAME_START_COMPLETE, GameIntMsg myId):
                // Stays null if the player has no toy yet, which is what ConfirmToy checks.
                Me = Game.Find<CharacterEntity>(myId.Val);
                hasEntered = true;
                Game.GridTerrain?.Apply();
                // The entities of GAME_ENTITY_ADD were only added, because their actions may refer
                // to others later in the list. Now all are present and the effects can be applied,
                // before puppets are made from the characters.
                foreach (var entity in Game.EntityDict.Values) ApplyActions(entity);
                foreach (var character in Game.GetEntities<CharacterEntity>()) AddPuppet(character);
                break;
            case (_, EntityAppearMsg { Entity: var entity }):
                // Me must be set before AddPuppet, which compares the character with it to mark
                // the player's own puppet.
                if (type == MsgType.GAME_ME_CHARACTER_CREATE) Me = (CharacterEntity)entity!;
                Spawn(entity!);
                if (entity is CharacterEntity newcomer) AddPuppet(newcomer);
                break;
            case (_, PlayerListMsg players): players.PlayerList.ForEach(player => Game.Players[player!.PlayerId] = player); break;
            case (_, EntitySpawnMsg spawn): Spawn(spawn.Entity!); break;
            case (_, EntityDisappearMsg gone):
                // The entity is looked up by id in each step, so it may leave the game only after
                // the map and its actions have let go of it.
                ground!.Remove(Game.GetEntity(gone.EntityId)!);
                actionRunner!.EndAll(Game.GetEntity(gone.EntityId), now);
                Game.RemoveEntity(gone.EntityId);
                Puppets.Remove(gone.EntityId);
                break;
            case (_, GridTerrainEntityListAppearMsg cells): Game.GridTerrain!.AddGrid(cells.EntityList); break;
            case (_, GameGridTerrainUpdatedMsg cells): Game.GridTerrain!.UpdateGrid(cells.UpdatedDict); break;
            case (_, GameGridTerrainClearListMsg cells): Game.GridTerrain!.ClearGrid(cells.ClearList); break;
            case (_, DropEntityMsg drop): drop.EntityList.ForEach(entity => Spawn(entity!)); break;
            case (_, TouchItemMsg touch):
                var item = Find<ItemEntity>(touch.ItemId);
                // Runs with the time of the message as the current time, so that times set by the
                // touch match the server's rather than the local clock.
                TimeManager.Instance.RunAsOf(now, () => item.Touch(Find<CharacterEntity>(touch.CharacterId)));
                // ConsumeUse comes first so that each touch uses the item up, whether or not
                // clients remove it themselves.
                if (item.ConsumeUse() && item.IsRemovedByClients) Game.RemoveEntity(item.Id);
                break;
            case (_, FixPosMsg fix): Puppets[fix.EntityId].CorrectPos(fix.Pos); break;
            case (MsgType.GAME_WAIT_COUNT_DOWN, GameLongMsg wait): Game.WaitCountTime = wait.Val; break;
            case (MsgType.GAME_WAIT_END, _): (Game.Started, Game.StartTime) = (true, now); break;
            case (_, SkillActionMsg skill):
                // The skill is added before the action starts, since the action may refer to it.
                Add(skill.Skill!);
                StartAction(skill.EntityId, skill.Action!);
                break;
            case (_, ActionWithEntityMsg started):
                Add(started.Entity!);
                StartAction(started.EntityId, started.Action!);
                break;
            case (_, ActionMsg action): StartAction(action.EntityId, action.Action!); break;
            case (_, ActionListMsg list): StartActions(list.EntityIdList, list.ActionList); break;
            case (_, SwitchWeaponMsg change): StartActions(change.EntityIdList, change.ActionList); break;
            case (_, ActionEndMsg end): EndAction(end.EntityId, end.EndInfo!); break;
            case (_, HitMsg hit):
                // The message names only the skill's class and the index of the hit, so the type
                // of hit is looked up in the skill's trigger list.
                var step = (HitInfo)SkillInfo.Find(hit.SkillClassId)!.TriggerList[hit.HitIndex]!;
                ApplyHit(hit.SourceId, hit.TargetId, step.HitType, hit.DamageValue, hit.ActionList, isSimple: false);
                break;
            case (_, SimpleHitMsg hit):
                ApplyHit(hit.SourceId, hit.TargetId, hit.HitType, hit.DamageValue, hit.ActionList, isSimple: true);
                break;
            case (_, GameDataAddMsg { CharacterGameData: { } data }): Game.PlayerKillRecorder.AddGameData(data); break;
            case (_, GameDataUpdateMsg update):
                foreach (var data in update.CharacterGameDataList) Game.PlayerKillRecorder.UpdateGameData(data!);
                break;
            case (MsgType.GAME_PHASE_START_TIME, GameLongMsg since): Game.PhaseStartTime = since.Val; break;
            case (_, GameDataCountsMsg counts): Game.PlayerKillRecorder.SetCounts(counts); break;
            case (_, WeaponBulletMsg shot): Find<WeaponWithBulletEntity>(shot.WeaponId).Bullet = shot.Bullet; break;
            case (_, WeaponEnegyMsg energy):
                var dryer = Find<WeaponChargeEntity>(energy.WeaponId);
                (dryer.Enegy, dryer.EnegyUpdateTime) = (energy.Enegy, now);
                break;
            case (_, BreakShieldMsg shield):
                var lid = Find<WeaponShieldEntity>(shield.WeaponId);
                // Clients restore a broken lid immediately.
                var quality = shield.Quality > 0 ? shield.Quality : lid.GetMaxShieldQuality(null);
                TimeManager.Instance.RunAsOf(now, () => lid.SetShieldQuality(quality));
                break;
            case (_, SweepRobotRestartMoveMsg restart):
                var machine = Find<SweepRobotEntity>(restart.Id);
                machine.StartTime = restart.StartTime;
                machine.StartAnimTime = restart.StartAnimTime;
                machine.Speed = restart.Speed;
                break;
            case (_, FactionScoreUpdateMsg score): Game.FactionScoreRecorder.UpdateFactionScore(score.Faction, score.Score); break;
            case (_, SetExpMsg exp): TimeManager.Instance.RunAsOf(now, () => Find<CharacterEntity>(exp.CharacterId).SetExp(exp.Exp)); break;
            case (_, CharacterReliveMsg relive): Respawn(Find<CharacterEntity>(relive.CharacterId), relive.Pos); break;
            case (_, ResetMatchMsg reset):
                foreach (var (id, pos) in reset.CharacterList.Zip(reset.PosList))
                {
                    // Running actions are refreshed and puppets halted before the toys are placed,
                    // so that no old movement carries them away from their new positions.
                    actionRunner!.Refresh(Find<CharacterEntity>(id), now);
                    Puppets[id].StopMoving();
                    Puppets[id].SetPos(pos);
                }
                break;
            default: ModeUpdates.Apply(Game, type, message, now); break;
        }
    }

    void SetClock(long time)
    {
        // Equal times are fine, as several messages can be sent in the same step.
        Assert.True(time >= now, "The clock runs backwards.");
        now = time;
        var delay = TimeManager.Instance.GetTime() - now;
        // The first sample is taken as it is, and later ones count for a tenth, so that a single
        // late message hardly shifts the clock. A delay of 100 followed by a sample of 200 gives
        // 110.
        clockDelay = clockDelay is { } previous ? previous + (delay - previous) * 0.1f : delay;
        AdvanceTo(now);
    }

    /// <summary>
    /// Ends what is over by the given time: timed actions, forced paths of puppets and falls of
    /// items. It leaves now unchanged, so callers may pass an estimated time.
    /// </summary>
    void AdvanceTo(long time)
    {
        // While the client enters, actions may refer to entities that haven't arrived yet.
        if (!hasEntered) return;
        actionRunner!.AdvanceTo(time);
        foreach (var puppet in Puppets.Values) puppet.FinishForcedPath();
        foreach (var item in Game.GetEntities<ItemEntity>().ToList()) LandItem(item, time);
    }

    /// <summary>Ends the fall of an item that has landed. The server sends no message for this.</summary>
    void LandItem(ItemEntity item, long time)
    {
        // Only a movement without a target object is a fall to a fixed place. One with a TargetObj
        // of 1 or more is left alone.
        if (item.ActionHandler!.Find<ItemMoveActionEntity>() is not { TargetObj: < 1 } fall) return;
        // A fall over a distance of 3 at speed 6 takes 0.5 seconds, so one that began at 10000
        // ends at 10500.
        var seconds = Vector3.Distance(fall.StartPos, fall.TargetPos) / fall.Speed;
        if (time >= fall.StartTime + ActionRunner.ToMilliseconds(seconds)) actionRunner!.End(item, fall, time);
    }

    /// <summary>Applies effects of running actions that aren't serialised with their entity.</summary>
    static void ApplyActions(GameEntity entity)
    {
        if (entity is CharacterEntity character) Formula.CALC_PROP(character);
        if (entity is ActingEntity { ActionHandler: { } handler } acting)
            foreach (var action in handler.Actions) action!.Hold(acting);
    }

    void Add(GameEntity entity)
    {
        // Keeps the game and the collision map in step: an entity added to only one of them would
        // be missing from the other.
        Game.AddEntity(entity);
        ground!.Add(entity);
    }

    void Spawn(GameEntity entity)
    {
        Add(entity);
        ApplyActions(entity);
    }

    void Respawn(CharacterEntity toy, Vector3 pos)
    {
        toy.Hp = CharacterEntity.FullHp;
        // FindAll returns a new list, so ending an action can't disturb the loop below.
        var falls = toy.ActionHandler!.Actions.FindAll(action => action!.ActionType is MyActionType.Die or MyActionType.Fall);
        foreach (var fall in falls) actionRunner!.End(toy, fall!, now);
        Puppets[toy.Id].SetPos(pos);
        (Game as GameTeamC4)?.AddReliveTime(toy);
    }

    void AddPuppet(CharacterEntity character)
    {
        // Replaces an earlier puppet of the same character. Actions already running are started on
        // the new one, as no message will announce them again.
        var puppet = Puppets[character.Id] = new Puppet(character, ground!, character == Me);
        foreach (var action in character.ActionHandler!.Actions) puppet.StartAction(action!);
    }

    /// <summary>Walks on at the new speed when the speed of the player's toy has changed, as a real client does.</summary>
    void UpdateWalk(CharacterEntity me)
    {
        // Walk stores the new speed, so each change leads to one new request rather than one per
        // update.
        if (walk is { } current && current.Speed != me.GetSpeed(rush: false)) Walk(current.Dir);
    }

    void Update()
    {
        // If no messages arrive for a while, actions end by the clock.
        if (now != 0) AdvanceTo(TimeManager.Instance.GetTime() - (long)clockDelay! - 300);
        if (Me != null && OwnPuppet.IsMoving) UpdateWalk(Me);
        foreach (var puppet in Puppets.Values)
        {
            if (!puppet.IsMoving) continue;
            var others = Puppets.Values.Where(other => other != puppet);
            // X and Z of the other puppets go into the first two components. Puppets earlier in
            // the loop have already moved in this update.
            Vector3[] bodies = [.. others.Select(other => new Vector3(other.Pos.X, other.Pos.Z, 0.3f))];
            // Each update counts as one server step, however much time has really passed.
            puppet.Update(1f / PracticeServer.StepsPerSecond, bodies);
        }
    }

    /// <summary>
    /// Expects the entity to exist. If it doesn't, the result is null despite the declared type,
    /// and the caller fails on using it.
    /// </summary>
    T Find<T>(int id) where T : GameEntity => Game.Find<T>(id)!;

    /// <summary>Starts an action from the server, and checks that no running action excludes it.</summary>
    void StartAction(int entityId, ActionEntity action)
    {
        var entity = Find<ActingEntity>(entityId);
        // Discard means that the running action would have kept the new one from starting. The
        // server has started it nevertheless, so the states differ; this is noted in
        // RefusedActions and the action begins anyway.
        var blocker = entity.ActionHandler!.Actions.Find(running =>
            StateMutexManager.Instance.GetBehaviour(running!.ActionType, action.ActionType) == ActionBehaviour.Discard);
        if (blocker != null) RefusedActions.Add($"{entity.Info.ClassId}: {blocker.ActionType} excludes {action.ActionType}");
        // Positions and puppets take over the ends that come with the action before it begins, so
        // that it starts from the right place.
        foreach (var end in action.EndInfoList) ApplyEndInfo(entity, end!);
        actionRunner!.Begin(entity, action);
        if (Puppets.TryGetValue(entityId, out var puppet)) puppet.StartAction(action);
    }

    void StartActions(List<int> ids, List<ActionEntity?> actions)
    {
        foreach (var (id, action) in ids.Zip(actions)) StartAction(id, action!);
    }

    void EndAction(int entityId, ActionEndInfo end)
    {
        // A missing entity or action is no error: the entity may have gone, or AdvanceTo may have
        // ended the action by the clock before the message came.
        if (Game.Find<ActingEntity>(entityId) is not { } entity) return;
        // The cookie tells apart actions of the same type, so a late end can't hit a newer action.
        var action = entity.ActionHandler!.Actions.Find(action => action!.Cookie == end.Cookie);
        if (action == null) return;
        ApplyEndInfo(entity, end);
        actionRunner!.End(entity, action, now);
    }

    void ApplyEndInfo(ActingEntity entity, ActionEndInfo end)
    {
        // The end position is the server's, and it replaces whatever the client had worked out.
        if (end is PosActionEndInfo moved) entity.Pos = moved.Pos;
        if (Puppets.TryGetValue(entity.Id, out var puppet)) puppet.EndAction(end);
    }

    /// <summary>
    /// Applies the hit's value first, then starts the actions it causes on the target. The source
    /// may have left the game and be null, but the target must exist.
    /// </summary>
    void ApplyHit(int source, int target, HitType type, int value, List<ActionEntity?> actions, bool isSimple)
    {
        var (from, to) = (Game.GetEntity(source), Game.GetEntity(target)!);
        if (isSimple) HitResolver.ApplyOtherHit(to, from, type, value);
        else HitResolver.ApplySkillHit(to, from, type, value);
        foreach (var action in actions) StartAction(target, action!);
    }
}
