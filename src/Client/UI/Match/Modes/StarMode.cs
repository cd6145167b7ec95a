using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>The interface of the star mode: players carry stars, and a team wins by holding enough of them for a while.</summary>
public sealed class GameTeamStarUI : GameUI
{
    static GameTeamStar Game => (GameTeamStar)MeManager.MainGame!;

    public override void Init()
    {
        base.Init();
        this.Listen(Game, nameof(Game.OnStarCompleteUpdate), Game_OnStarCompleteUpdate);
        Game_OnStarCompleteUpdate(Game.CompleteCharacterId);
    }

    protected override float ReliveTime => Game.Info.ReliveDelay;

    protected override MyGameObject? DecidingObject =>
        GameObjectManager.Instance!.GetObject(Game.CompleteCharacterId) ?? base.DecidingObject;

    static void Game_OnStarCompleteUpdate(int characterId)
    {
        if (Game.Find<CharacterEntity>(characterId) is not { } character)
        {
            BroadcastManager.Instance.GameMsg("");
            return;
        }
        var name = UIUtils.ColorText(GameUIRoot.Instance!.GetFactionUIColor(character), DisplayName.Of(character));
        var left = Game.GetHoldSecondsLeft(((GameInfoTeamStar)Game.Info).CheckCompleteDelay);
        BroadcastManager.Instance.GameMsg(LanguageManager.Instance.FormatText("msg_team_star_complete", name, left));
    }
}

/// <summary>The number of stars that each player carries, with the local player's team on the left.</summary>
public sealed class TeamStarPanel : Component
{
    readonly Dictionary<int, TeamStarItem> myItemDict = [];
    TeamStarItem? myCompleteItem;

    public SceneObject myItemPrefabMe, myItemPrefabEnemy, mySlotMe, mySlotEnemy;

    protected override void WhenStarted()
    {
        if (MeManager.MainGame is not GameTeamStar game) return;
        foreach (var data in game.StarRecorder.CharacterStarDataDict.Values.ToArray())
            if (data != null) Add(data);
        this.Listen(game.StarRecorder, nameof(game.StarRecorder.OnDataAdd), Add);
        this.Listen(game.StarRecorder, nameof(game.StarRecorder.OnDataUpdate), Change);
        this.Listen(game.StarRecorder, nameof(game.StarRecorder.OnDataRemove), Remove);
        this.Listen(game, nameof(game.OnStarCompleteUpdate), Complete);
        Complete(game.CompleteCharacterId);
    }

    void Add(CharacterStarData data)
    {
        if (data.GetCharacter(MeManager.MainGame!) is not { } character) return;
        var (template, slot) = character.Faction == MeManager.Faction ? (myItemPrefabMe, mySlotMe) : (myItemPrefabEnemy, mySlotEnemy);
        var item = UIUtils.Instantiate(template, slot).Get<TeamStarItem>()!;
        item.Init(character, data);
        myItemDict[data.CharacterId] = item;
    }

    void Change(CharacterStarData data) => myItemDict.GetValueOrDefault(data.CharacterId)?.UpdateCount(data);

    void Remove(int characterId)
    {
        if (myItemDict.Remove(characterId, out var item)) item.Obj.Destroy();
    }

    void Complete(int characterId)
    {
        if (myCompleteItem.IsAlive()) myCompleteItem.Complete = false;
        myCompleteItem = myItemDict.GetValueOrDefault(characterId);
        myCompleteItem?.Complete = true;
    }
}

public sealed class TeamStarItem : Component
{
    public Text myNameText, myStarText;

    /// <summary>Progress towards the number of stars with which a team can win.</summary>
    public Slider myStarSlider;

    public FadingPlate myPlate;

    /// <summary>Marks the player who carries the most stars in the team that has enough of them to win.</summary>
    public SceneObject myCompleteObj;

    public bool Complete { get => myCompleteObj.Active; set => myCompleteObj.Active = value; }

    public void Init(CharacterEntity character, CharacterStarData data)
    {
        myNameText.Content = DisplayName.Of(character);
        this.WhenLanguageChanges(() => myNameText.Content = DisplayName.Of(character));
        myPlate.IsLocalPlayer = character == MeManager.MainCharacterEntity;
        if (myPlate.IsLocalPlayer) myNameText.Colour = GameUIRoot.Instance!.mySelfColor;
        myStarSlider.Max = ((GameInfoTeamStar)MeManager.MainGame!.Info).CompleteStar;
        UpdateCount(data);
    }

    public void UpdateCount(CharacterStarData data)
    {
        myStarText.Content = $"{data.StarCount}";
        myStarSlider.Value = data.StarCount;
        myPlate.KeepReadable();
    }
}

/// <summary>Counts down while a team has enough stars. The countdown restarts when another team gets enough.</summary>
public sealed class TeamStarCompleteTimer : Component
{
    Routine? countdownRoutine;

    public SceneObject myObj;
    public Text myText;
    public UIEffectList? myLastEffect;

    /// <summary>How many of the last seconds are emphasised by an effect.</summary>
    public int myLastEffectTime = 5;

    protected override void WhenStarted()
    {
        if (MeManager.MainGame is not GameTeamStar game) return;
        this.Listen(game, nameof(game.OnStarCompleteUpdate), Game_OnStarCompleteUpdate);
        Game_OnStarCompleteUpdate(game.CompleteCharacterId);
    }

    void Game_OnStarCompleteUpdate(int characterId)
    {
        countdownRoutine?.Stop();
        myObj.Active = characterId != 0;
        if (characterId == 0 || MeManager.MainGame is not { Info: GameInfoTeamStar info } game) return;
        countdownRoutine = Run(ShowTimer(game.GetHoldSecondsLeft(info.CheckCompleteDelay)));
    }

    IEnumerator ShowTimer(int left)
    {
        var seconds = new CountdownTicker();
        for (; left >= 0; left--)
        {
            myText.Content = $"{left}";
            if (left <= myLastEffectTime)
            {
                myLastEffect?.ResetToStart();
                myLastEffect?.PlayForward();
            }
            yield return seconds.Next();
        }
    }
}
