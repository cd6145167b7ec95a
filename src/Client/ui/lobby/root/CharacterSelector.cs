using System.Collections;
using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Toys that stand in a ring, the player's own on the main place. Who is touched walks there, and the others move on, all dressed
/// as the player likes them.
/// </summary>
public sealed class CharacterSelector : PlayerUIBase
{
    /// <summary>Who comes this near to a place that lies higher steps up to it.</summary>
    const float Step = 0.85f;

    /// <summary>The places in the order of the ring.</summary>
    public List<SceneObject> mySlotList;
    public int myMainSlotIndex = 1;

    /// <summary>Lets a toy be touched.</summary>
    public SceneObject myTouch;

    /// <summary>What they do while they stand about.</summary>
    public string[] myPastimes;

    readonly Dictionary<SceneObject, MyCharacter> myCharacterPos = [];
    readonly Dictionary<MyCharacter, Routine> myCoroDict = [];

    public IEnumerable<MyCharacter> myCharacterList => myCharacterPos.Values;

    protected override void Init()
    {
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnClickCharacter), MyEventManager_OnClickCharacter);
        Run(Amuse());
        var own = MeManager.MainPlayer!.CharacterClassId;
        Stand(own, mySlotList[myMainSlotIndex]);
        var others = GameEntityManager.Instance.PlayerCharacterIdList.Where(id => id != own);
        foreach (var (id, slot) in others.Zip(mySlotList.Where((_, i) => i != myMainSlotIndex))) Stand(id, slot);
    }

    protected override void Follow(Player player) => this.Listen(player, nameof(player.OnCollectionEquip), Dress);

    /// <summary>Puts a toy on a place, as it would come into a match.</summary>
    void Stand(int toy, SceneObject slot)
    {
        var look = MeManager.MainPlayer!.GetSelectedSkin(toy);
        if (Templates.Find(string.Format(GameObjectManager.CHARACTER_PATH, look)) is not { } template) return;
        var entity = (CharacterEntity)GameEntityManager.Instance.CreateGameEntity(look)!;
        (entity.Pos, entity.Rot) = (slot.Position, slot.Rotation);
        var character = template.Copy(Obj, copy => (copy.Position, copy.Rotation) = (slot.Position, slot.Rotation)).Get<MyCharacter>()!;
        (character.myEntity, entity.WorldObject) = (entity, character);
        entity.ActionHandler = new ActionHandlerCharacter();
        character.myActionAgent.myHandler = entity.ActionHandler;
        character.DoStart();
        Formula.CALC_PROP(entity);
        myTouch.Copy<ModelButton>(character.Obj).OnClick += () => MyEventManager.FireClickCharacter(character);
        myCharacterPos[slot] = character;
    }

    void Dress(Player player, RewardType type, int id)
    {
        if (type != RewardType.CharacterSkin) return;
        var toy = RewardManager.Instance.GetRewardInfo(id)!.CharacterId;
        foreach (var (slot, character) in myCharacterPos)
        {
            if (RewardManager.Instance.GetRewardInfo(character.myClassId)?.CharacterId != toy) continue;
            StopWaiting(character);
            character.Obj.Destroy();
            Stand(toy, slot);
            return;
        }
    }

    /// <summary>Now and then one of them has something to do.</summary>
    IEnumerator Amuse()
    {
        while (true)
        {
            yield return Wait.Seconds(RandomUtils.Range(2f, 5f));
            var idle = myCharacterList.Where(character => !myCoroDict.ContainsKey(character)).ToList();
            if (idle.Count > 0) idle[RandomUtils.Range(0, idle.Count)].myAnimationController.CrossFade(myPastimes[RandomUtils.Range(0, myPastimes.Length)], 0.25f, 0, 0);
        }
    }

    // ---- the ring

    public int NextSlotIndex(int i) => (i + 1) % mySlotList.Count;
    public int PreSlotIndex(int i) => (i + mySlotList.Count - 1) % mySlotList.Count;

    /// <summary>The look of the toy on the main place; 0 when nobody stands there.</summary>
    public int GetCurrentCharacterId() => myCharacterPos.GetValueOrDefault(mySlotList[myMainSlotIndex])?.myClassId ?? 0;

    public void Next() => Turn(NextSlotIndex);
    public void Prev() => Turn(PreSlotIndex);

    void Turn(Func<int, int> next)
    {
        var before = mySlotList.ConvertAll(slot => myCharacterPos.GetValueOrDefault(slot));
        myCharacterPos.Clear();
        for (var i = 0; i < before.Count; i++)
        {
            if (before[i] is not { } character) continue;
            var slot = mySlotList[next(i)];
            myCharacterPos[slot] = character;
            MoveTo(character, slot.Position, slot.Rotation);
        }
    }

    void MyEventManager_OnClickCharacter(MyCharacter character)
    {
        var at = mySlotList.FindIndex(slot => myCharacterPos.GetValueOrDefault(slot) == character);
        if (at < 0 || at == myMainSlotIndex) return;
        if (at == NextSlotIndex(myMainSlotIndex)) Prev();
        else Next();
    }

    // ---- walking

    /// <summary>Walks a toy to a place, where it turns as it shall stand.</summary>
    public void MoveTo(MyCharacter character, Vector3 pos, Quaternion rot)
    {
        StopWaiting(character);
        var (from, speed) = (character.Obj.Position, character.myCharacterEntity!.GetSpeed(false));
        var way = pos - from;
        character.myActionAgent.DoAction(new MoveActionEntity
        {
            StartPos = from, Speed = speed, TurnTime = character.myCharacterEntity.GetProp(PropType.TurnTime), Dir = Space.Normal(way with { Y = 0 }), StartTime = TimeManager.Instance.GetTime(),
        });
        myCoroDict[character] = Run(Arrive(character, from, pos, rot, (way with { Y = 0 }).Length() / Formula.Int2Float(speed)));
    }

    IEnumerator Arrive(MyCharacter character, Vector3 from, Vector3 pos, Quaternion rot, float seconds)
    {
        var (high, low) = from.Y > pos.Y ? (from, pos) : (pos, from);
        for (var left = seconds; left > 0; left -= Time.Delta)
        {
            var at = character.Obj.Position;
            var near = Math.Clamp((Step - ((at - high) with { Y = 0 }).Length()) / 0.15f, 0, 1);
            character.Obj.Position = at with { Y = float.Lerp(low.Y, high.Y, near) };
            yield return null;
        }
        character.myActionAgent.EndActionByType(MyActionType.Move, true);
        character.myMoveAgent.Halt();
        character.SetPosition(pos);
        character.myMoveAgent.Turn(Space.Rotate(rot, Space.Forward), Formula.Int2Float(character.myCharacterEntity!.GetProp(PropType.TurnTime)));
        myCoroDict.Remove(character);
    }

    void StopWaiting(MyCharacter character)
    {
        if (myCoroDict.Remove(character, out var waiting)) waiting.Stop();
    }
}
