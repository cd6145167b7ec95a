using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>Tells the player who has knocked him out, and counts the seconds until he is back.</summary>
public sealed class MeRelivePanel : Component
{
    public Text myText, myTimeText;

    /// <summary>The words for somebody else who did it, and for nobody else.</summary>
    [TextKey] public string myInfo = "", killMyselfInfo = "msg_kill_self";

    /// <summary>Where whoever did it poses: the own toy, if it was nobody else.</summary>
    public SceneObject? myKillerSlot;

    float myReliveTime;
    Routine? counting;
    UIModel? killerModel;

    public static void Popup(MyGameObject? killer, float reliveTime) => WindowManager.Open<MeRelivePanel>().Init(killer, reliveTime);

    public void Init(MyGameObject? killer, float reliveTime)
    {
        var me = MeManager.MainCharacter!;
        myText.Content = GetKillerText(killer, myInfo, killMyselfInfo);
        ShowKiller(killer);
        myReliveTime = reliveTime;
        counting?.Stop();
        counting = Run(DelayUpdateTime());
        this.StopListening(me);
        this.Listen(me, nameof(me.OnRelive), MeManager_MainCharacter_OnRelive);
    }

    protected override void WhenEnabled() => ShadeScreen(true);
    protected override void WhenDisabled() => ShadeScreen(false);

    /// <summary>The stick lies where the panel is. It only fades, so that a key held meanwhile counts at once.</summary>
    static void ShadeScreen(bool shown)
    {
        LessonPanel.Instance?.myStrip.Active = !shown;
        if (GameUIRoot.Instance is not { } root) return;
        if (root.myNapShade.IsAlive()) root.myNapShade.Active = shown;
        if (root.myJoystickPanel.IsAlive()) root.myJoystickPanel.Get<KeyboardFader>()?.IsCovered = shown;
    }

    /// <summary>Tells the player who or what has knocked him out.</summary>
    /// <param name="alone">The words for nobody else.</param>
    public static string GetKillerText(MyGameObject? killer, [TextKey] string byToy = "relive_killer", [TextKey] string alone = "msg_kill_self")
    {
        var texts = LanguageManager.Instance;
        if (killer?.myEntity is not { } entity || killer == MeManager.MainCharacter) return texts.GetText(alone);
        if (entity is not CharacterEntity character) return texts.GetText(entity.Info.KillerText);
        var name = UIUtils.ColorText(GameUIRoot.Instance!.GetFactionUIColor(character.Faction), DisplayName.Of(character));
        return texts.FormatText(byToy, name);
    }

    void ShowKiller(MyGameObject? killer)
    {
        if (killerModel.IsAlive()) killerModel.Obj.Destroy();
        killer ??= MeManager.MainCharacter;
        killerModel = myKillerSlot != null && killer is Weapon or MyCharacter
            ? UIModelManager.Instance?.InstantiateModel(killer.myEntity!.Info.ClassId) : null;
        killerModel?.Attach(myKillerSlot!);
        killerModel?.PlayAction();
    }

    IEnumerator DelayUpdateTime()
    {
        var seconds = new CountdownTicker();
        for (; ; myReliveTime--)
        {
            if (myReliveTime > 0) myTimeText.Content = $"{(int)myReliveTime}";
            yield return seconds.Next();
            // He may have come back while the link was cut, and nobody tells of that.
            if (MeManager.MainCharacter?.myActionAgent.IsCurrentDie != true) WindowManager.Instance.Close(Obj);
        }
    }

    void MeManager_MainCharacter_OnRelive(MyCharacter me) => WindowManager.Instance.Close(Obj);
}
