using Common;
using Engine;

namespace Client;

/// <summary>
/// Shows a <see cref="TeamStarAttachUI"/> over each character for which the mode counts something. It also listens for new objects, because
/// a character's object may be created later than its record.
/// </summary>
public abstract class CounterManager<T> : Component where T : CharacterRecord
{
    readonly Dictionary<int, TeamStarAttachUI> myUIDict = [];
    CharacterRecorder<T>? recorder;

    public SceneObject myPrefab;

    /// <summary>Null in matches of other modes.</summary>
    protected abstract CharacterRecorder<T>? Recorder { get; }
    protected abstract IEnumerable<T?> Records { get; }
    protected abstract int GetCount(T data);

    protected override void WhenStarted()
    {
        recorder = Recorder;
        if (recorder == null) return;
        this.Listen(recorder, nameof(recorder.OnDataAdd), Show);
        this.Listen(recorder, nameof(recorder.OnDataUpdate), Show);
        this.Listen(recorder, nameof(recorder.OnDataRemove), Remove);
        var objects = GameObjectManager.Instance!;
        this.Listen(objects, nameof(objects.OnObjectCreated), (MyGameObject obj) => ShowCharacter(obj.myEntity!.Id));
        foreach (var data in Records.ToArray())
            if (data != null) Show(data);
    }

    void ShowCharacter(int characterId)
    {
        if (recorder!.GetGameData(characterId) is { } data) Show(data);
    }

    void Show(T data)
    {
        if (GameObjectManager.Instance!.Find<MyCharacter>(data.CharacterId) is not { } character) return;
        if (GameUIRoot.Instance?.myAttachSlot is not { } slot) return;
        if (!myUIDict.TryGetValue(data.CharacterId, out var counter))
        {
            counter = UIUtils.Instantiate(myPrefab, slot).Get<TeamStarAttachUI>()!;
            myUIDict[data.CharacterId] = counter;
        }
        if (counter.myCharacter != character) counter.Init(character);
        counter.SetCount(GetCount(data));
    }

    void Remove(int characterId)
    {
        if (myUIDict.Remove(characterId, out var counter)) counter.Obj.Destroy();
    }
}
