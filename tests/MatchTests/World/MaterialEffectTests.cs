/*
 * Checks that visual effects on toys, weapons and buttons change what is shown while they run and
 * put it back when they end. Some tests create effect objects straight on a box renderer and
 * compare its shader names; the others run an inactive template as a trigger on a toy and end it
 * through TriggerManager. xUnit makes a new instance for each test, so the constructor enters a
 * match with two toys, Me and Toy(1), before any of them begins.
 */
using System.Numerics;
using Base;
using Client;
using Common;
using Engine;

namespace MatchTests.World;

/// <summary>Effects that change the materials of toys and items, and restore them when they end.</summary>
public class MaterialEffectTests : MatchTest
{
    readonly Renderer box;

    public MaterialEffectTests()
    {
        Enter(Vector3.Zero, new(2, 0, 0));
        box = new SceneObject("Box").Add<MeshRenderer>();
        // One slot for each of three different shaders, so that a single array shows which
        // materials an effect replaces and which it leaves alone.
        box.SharedMaterials = [new("Game/PbrAlbedo"), new("Game/PbrMetalAlbedoSpecs"), new("Game/Glow")];
    }

    string[] Shown => [.. box.SharedMaterials.Select(material => material.ShaderName)];

    /// <summary>The shaders of a toy's body, without those of the objects at its feet.</summary>
    static string[] ShadersOf(MyCharacter toy)
    {
        // Distinct folds equal names, so an expected array with a single shader demands that the
        // whole body shows it, not just one renderer.
        var materials = toy.myBodyAgent.GetCurrentRenderers().SelectMany(renderer => renderer.SharedMaterials);
        return [.. materials.Select(material => material.ShaderName).Distinct()];
    }

    /// <summary>
    /// Builds the template inactive and lets configure set its fields before the trigger is
    /// executed, so that the effect begins with those values. What comes back is the running
    /// effect, and EndTrigger takes that, not the template. With a fade above zero the effect lives
    /// on for that many seconds after it has been ended.
    /// </summary>
    static SceneObject Start<T>(MyCharacter toy, Action<T>? configure = null, float fade = 0) where T : BaseTrigger, new()
    {
        var template = new SceneObject("Effect") { Active = false };
        template.Add<TriggerInfo>().myFadeoutTime = fade;
        var component = template.Add<T>();
        configure?.Invoke(component);
        return TriggerManager.ExecuteTrigger(template, toy.Obj, null)!;
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_newest_effect_shows_and_the_original_materials_return_after_the_last(bool oldestEndsFirst)
    {
        var original = box.SharedMaterials;
        var (grey, clear) = (GrayObject.Create(box), TransparentObject.Create(box));
        Assert.Equal("Game/Transparent", Shown[0]);
        // Grey is still running, so Recreate refuses: it logs the one error expected at the end
        // and must not put grey on top.
        grey.Recreate();
        Assert.Equal("Game/Transparent", Shown[0]);
        ShaderEffect[] ends = oldestEndsFirst ? [grey, clear] : [clear, grey];
        // What shows after each ending. If grey goes first, the transparent effect above it stays
        // in view; if transparent goes first, grey comes to light from below. The second ending
        // leads to the box's own shader in both orders.
        string[] left = [oldestEndsFirst ? "Game/Transparent" : "Effect/Grey", "Game/PbrAlbedo"];
        foreach (var (effect, shader) in ends.Zip(left))
        {
            ShaderEffect.Destroy(effect);
            ShaderEffect.Destroy(effect);
            Assert.Equal(shader, Shown[0]);
        }
        // Same compares references: the very array from the start must be back, not a copy with
        // equal materials.
        Assert.Same(original, box.SharedMaterials);
        clear.Recreate();
        Assert.Equal("Game/Transparent", Shown[2]);
        Assert.Equal(["已经起效, 不许重建效果"], Errors);
    }

    [Fact]
    public void Changes_to_the_original_material_survive_each_effect()
    {
        // The second round matters: an effect that restored a copy kept from the first round would
        // bring back red, although the box has been set to green since.
        foreach (var colour in new Colour[] { new(1, 0, 0), new(0, 1, 0) })
        {
            box.Material!.SetColour("_TintColor", colour);
            ShaderEffect.Destroy(StateColorObject.Create(box, Colour.White));
            Assert.Equal(("Game/PbrAlbedo", colour), (Shown[0], box.Material.GetColour("_TintColor")));
        }
    }

    [Fact]
    public void Effects_of_the_same_kind_share_their_materials()
    {
        var (first, second) = (TransparentObject.Create(box), TransparentObject.Create(box));
        var material = box.SharedMaterials[0];
        second.SetColor(new(1, 0, 0));
        first.SetColor(new(0, 1, 0));
        Assert.Equal(new(1, 0, 0), material.GetColour("_Color"));
        ShaderEffect.Destroy(second);
        // While both ran, the newest effect decided the colour, though the older one was set
        // later. With second gone, the same material takes the green that first had to remember.
        Assert.Equal((material, new Colour(0, 1, 0)), (box.SharedMaterials[0], material.GetColour("_Color")));

        // In an exclusive group, a new effect replaces the old one.
        var (older, newer) = (DissolveObject.Create(box, 0, 0, Colour.Black, 0), DissolveObject.Create(box, 0.5f, 0, Colour.Black, 0));
        Assert.Equal((true, false, 0.5f), (older.myDestroyed, newer.myDestroyed, box.SharedMaterials[0].GetFloat("_Amount")));
    }

    [Fact]
    public void Destroyed_objects_are_released_even_in_a_long_match()
    {
        var references = new List<WeakReference>();
        // The work sits in a local function so that no variable of the test still refers to a
        // thing when the collector runs. The effects are not ended by hand, so they must not keep
        // destroyed objects alive.
        for (var i = 0; i < 600; i++) CreateAndDestroy();
        Run(Frame);
        GC.Collect();
        Assert.InRange(references.Count(thing => thing.IsAlive), 0, 300);

        void CreateAndDestroy()
        {
            var thing = new SceneObject("Thing");
            GrayObject.Create(thing.Add<MeshRenderer>());
            references.Add(new(thing));
            thing.DestroyNow();
        }
    }

    [Fact]
    public void Outline_colour_and_flash_effects_change_only_the_shaders_of_models()
    {
        var line = OutlineObject.Create(box, 0.1f, Colour.White);
        var own = "Game/Glow";
        Assert.Equal(["Effect/Outline", "Effect/OutlineMetal", own], Shown);
        ShaderEffect.Destroy(line);
        var colour = StateColorObject.Create(box, Colour.White);
        Assert.Equal(["Effect/StateColour", "Game/PbrMetalAlbedoSpecs", own], Shown);
        ShaderEffect.Destroy(colour);
        var flash = FlashObject.Create(box);
        var clones = box.SharedMaterials;
        Assert.Equal(["Effect/Flash", "Effect/FlashMetal", own], Shown);
        ShaderEffect.Destroy(flash);
        flash.Recreate();
        // Created again, the flash must come back with the materials of its first run in the two
        // model slots.
        Assert.Equal(clones[..2], box.SharedMaterials[..2]);
    }

    public static TheoryData<Type, string> EffectShaders => new()
    {
        { typeof(GrayTrigger), "Effect/Grey" }, { typeof(FlatTrigger), "Effect/Flat" }, { typeof(OutlineTrigger), "Effect/Outline" },
        { typeof(HideEffectTrigger), "Effect/Hide" }, { typeof(EffectColorTrigger), "Effect/StateColour" },
        { typeof(TransparentTrigger), "Game/Transparent" }, { typeof(FadeInOutTrigger), "Game/Transparent" },
    };

    [Theory, MemberData(nameof(EffectShaders))]
    public void A_toy_looks_different_while_an_effect_runs(Type kind, string shader)
    {
        var before = ShadersOf(Me);
        // The type is known only at run time, so the template is put together here instead of by
        // Start, which needs it as a type argument.
        var template = new SceneObject("Effect") { Active = false };
        template.Add<TriggerInfo>();
        template.Add(kind);
        if (template.Get<FadeInOutTrigger>() is { } fades) fades.FadeTime = 1;
        var effect = TriggerManager.ExecuteTrigger(template, Me.Obj, Toy(1).Obj);
        Run(2 * Frame);
        Assert.Equal([shader], ShadersOf(Me));
        TriggerManager.EndTrigger(effect);
        Run(2 * Frame);
        Assert.Equal(before, ShadersOf(Me));

        // An effect that is ended before its first frame leaves nothing behind.
        TriggerManager.EndTrigger(TriggerManager.ExecuteTrigger(template, Me.Obj, Toy(1).Obj));
        Run(2 * Frame);
        Assert.Equal(before, ShadersOf(Me));
        Assert.Equal([], Errors);
    }

    static Colour ColourOfMe() => Me.myBodyAgent.GetCurrentRenderers()[0].SharedMaterials[0].GetColour("_Color");

    [Fact]
    public void A_fade_that_is_reversed_midway_continues_from_its_current_value()
    {
        float Alpha() => ColourOfMe().A * 2;
        var effect = Start<TransparentTrigger>(Me, fade =>
        {
            // Alpha, doubled so that an unfaded toy counts as 1, falls to 0.2 in 0.4 seconds, and
            // half that time leaves 0.6. The way back covers the same 0.8 in 0.8 seconds: 0.2
            // seconds after the end it stands at 0.8, whereas a fade that began again from 0.2
            // would be at 0.4.
            fade.toAlpha = 0.2f;
            (fade.myFadeOutTime, fade.myFadeInTime) = (0.4f, 0.8f);
        }, fade: 1);
        Run(0.2 + Frame);
        Assert.Equal(0.6f, Alpha(), 0.05f);
        TriggerManager.EndTrigger(effect);
        Run(0.2);
        Assert.Equal(0.8f, Alpha(), 0.05f);
        Run(0.5);
        Assert.Equal(1, Alpha());
    }

    [Fact]
    public void Colour_effects_are_layered_and_fade_to_the_layer_below()
    {
        SceneObject StartColour(Colour colour, ECLayer layer, float fadeIn) => Start<EffectColorTrigger>(Me, part =>
        {
            part.myColor = colour;
            part.myLayer = layer;
            (part.myFadeInTime, part.myFadeOutTime) = (fadeIn, 0.2f);
        });

        Colour red = new(1, 0, 0), white = new(2, 2, 2);
        var tint = StartColour(red, ECLayer.Default, 0.2f);
        Run(0.1 + Frame);
        Assert.Equal(0.5f, ColourOfMe().G, 0.1f);
        Run(0.2);
        var line = Start<OutlineTrigger>(Me);
        Run(Frame);
        var flash = StartColour(white, ECLayer.Flash, 0);
        Run(2 * Frame);
        Assert.Equal(white, ColourOfMe());
        TriggerManager.EndTrigger(flash);
        TriggerManager.EndTrigger(line);
        // Longer than the fade-out of 0.2 seconds. The flash must give way to the red beneath it,
        // which is still running, and not to the toy's own colour.
        Run(0.25);
        Assert.Equal(red, ColourOfMe());
        TriggerManager.EndTrigger(tint);
        Run(0.3);
        Assert.Equal(["Game/PbrAlbedo"], ShadersOf(Me));
    }

    [Fact]
    public void An_effect_that_fades_out_late_does_not_undo_its_successor()
    {
        // No call here ends the first effect: the start of the second does so, and the half second
        // of fading runs out while the second is active. That late end must not make the toy
        // visible.
        var first = Start<HideSourceTrigger>(Me, fade: 0.5f);
        Run(Frame);
        var second = Start<HideSourceTrigger>(Me);
        Run(1);
        Assert.False(first.IsAlive() || Me.Visible);
        TriggerManager.EndTrigger(second);
        Assert.True(Me.Visible);

        Material gold = new("Game/Glow"), tin = new("Effect/Grey");
        Start<ChangeMaterialTrigger>(Me, part => (part.myMatId, part.myMaterial) = ([0], [gold]), fade: 0.5f);
        var last = Start<ChangeMaterialTrigger>(Me, part => (part.myMatId, part.myMaterial) = ([0], [tin]));
        // Tin shows at once although gold is still fading out; the check a second later proves
        // that the end of gold does not bring the old material back.
        Assert.Equal(["Effect/Grey"], ShadersOf(Me));
        Run(1);
        Assert.Equal(["Effect/Grey"], ShadersOf(Me));
        TriggerManager.EndTrigger(last);
        Assert.Equal(["Game/PbrAlbedo"], ShadersOf(Me));
    }

    [Fact]
    public void The_flash_runs_over_one_toy_after_the_other()
    {
        FlashObjectManager.Instance!.myInterTime = 1;
        MyCharacter[] toys = [Me, Toy(1)];
        var effects = toys.Select(toy => Start<FlashTrigger>(toy)).ToList();
        var turns = new List<string>();
        for (var i = 0; i < 40; i++)
        {
            Run(0.1);
            var now = string.Join(" and ", Flashing().Select(toy => toy.myCharacterEntity!.Name));
            // Notes a toy when it differs from the last one noted. Two toys flashing at once would
            // give a joined name and fail the comparison below, and a third entry means that the
            // flash has come back to the first toy.
            if (now != "" && turns.LastOrDefault() != now) turns.Add(now);
        }
        Assert.Equal(["Toy 0", "Toy 1"], turns.Distinct());
        Assert.True(turns.Count >= 3);
        foreach (var effect in effects) TriggerManager.EndTrigger(effect);
        Assert.Empty(Flashing());
        Assert.Equal([], Errors);

        IEnumerable<MyCharacter> Flashing() => toys.Where(toy => ShadersOf(toy)[0] == "Effect/Flash");
    }

    static Weapon GiveWeapon(MyCharacter toy)
    {
        var entity = (WeaponEntity)GameEntityManager.Instance.CreateGameEntity(302)!;
        entity.Id = GameObjectManager.Instance!.myIdList.Max() + 1;
        var weapon = (Weapon)GameObjectManager.Instance.InstantiateGameObject(entity)!;
        // Toy and weapon point to each other. A weapon given earlier keeps its owner but is no
        // longer in hand, which is how a change of weapon is played.
        weapon.myOwner = toy;
        toy.myEquipAgent.myWeapon = weapon;
        return weapon;
    }

    [Fact]
    public void A_weapon_grows_as_fast_as_its_skill_says_whatever_its_size()
    {
        var weapon = GiveWeapon(Me);
        float Size() => weapon.Obj.LocalScale.X;
        var size = weapon.UpdateScaleFake(1);
        // Growing from 0.5 to 3 in one second means growing from 1 to 3 in 0.8 seconds.
        var grows = Start<WeaponScaleTrigger>(Me, grow => (grow.myFromScale, grow.myToScale, grow.myDuration) = (0.5f, 3, 1));
        // The growth is 2.5 per second, so 0.4 seconds lead from 1 to 2. After 0.9 seconds the
        // final 3 has been reached and is held.
        Run(0.4 + Frame);
        Assert.Equal(2 * size, Size(), 0.1f);
        Run(0.5);
        Assert.Equal(3 * size, Size(), 0.001f);
        TriggerManager.EndTrigger(grows);

        var atOnce = Start<WeaponScaleTrigger>(Me);
        Run(2 * Frame);
        Assert.False(atOnce.IsAlive());
        Assert.Equal(size, Size(), 0.001f);

        // The toy loses its weapon 0.2 seconds into the growth, with both links cut. The effect
        // must then end by itself without an error.
        var lost = Start<WeaponScaleTrigger>(Me, grow => (grow.myFromScale, grow.myToScale, grow.myDuration) = (1, 3, 1));
        Run(0.2);
        (weapon.myOwner, Me.myEquipAgent.myWeapon) = (null, null);
        Run(2 * Frame);
        Assert.False(lost.IsAlive());
        Assert.Equal([], Errors);
    }

    [Fact]
    public void A_hidden_weapon_is_shown_again_even_after_a_change_of_weapon()
    {
        var first = GiveWeapon(Me);
        var hide = Start<HideWeaponTrigger>(Me, fade: 0.5f);
        var second = GiveWeapon(Me);
        var hideToo = Start<HideWeaponTrigger>(Me);
        Assert.False(first.Visible || second.Visible);
        Run(1);
        // The second effect has ended the first, whose half second is over. The first weapon
        // returns though it is no longer in hand, so an effect has to remember which weapon it
        // hid.
        Assert.Equal((true, false), (first.Visible, second.Visible));
        TriggerManager.EndTrigger(hideToo);
        Assert.True(second.Visible);
        Start<HideWeaponTrigger>(Me, part => part.KeepVisibleWeapon = [302]);
        Assert.True(second.Visible);
    }

    [Fact]
    public void A_hidden_toy_shimmers_for_friends_and_enemies_see_only_its_weapon_when_it_strikes()
    {
        // Sides alternate: the second toy is an enemy.
        foreach (var toy in new[] { Me, Toy(1) })
        {
            GiveWeapon(toy);
            Do(toy, new HideActionEntity { Time = 1 });
        }
        Run(0.2);
        Assert.Equal(("Effect/Hide", true), (ShadersOf(Me)[0], Me.Visible));
        var enemy = Toy(1);
        Assert.False(enemy.Visible || enemy.myEquipAgent.myWeapon!.Visible);
        var strike = new SkillAction();
        // Init gives the strike its record, toy and agent before its start is announced. The
        // announcement brings the weapon into view while the toy stays hidden.
        strike.Init(Stamp(new SkillActionEntity { WeaponId = 1 }), enemy, enemy.myActionAgent);
        enemy.myActionAgent.FireActionStart(strike);
        Run(3 * Frame);
        Assert.Equal((false, true), (enemy.Visible, enemy.myEquipAgent.myWeapon.Visible));
        Run(1);
        Assert.True(enemy.Visible && enemy.myEquipAgent.myWeapon.Visible);
        Assert.Equal(["Game/PbrAlbedo"], ShadersOf(Me));
        Assert.Equal([], Errors);
    }

    [Fact]
    public void Hidden_buttons_return_even_if_the_player_has_another_toy_by_then()
    {
        var panel = SkillPanel.Instance!;
        bool[] AreActive() => [panel.myBtnA.Obj.Active, panel.myBtnB.Obj.Active];
        var before = AreActive();
        var others = Start<HideSkillBtnTrigger>(Toy(1), part => part.myHideWeaponBtn = true);
        Assert.Equal(before, AreActive());

        var own = Start<HideSkillBtnTrigger>(Me, part => part.myHideThrowBtn = part.myHideWeaponBtn = true);
        Assert.Equal([false, false], AreActive());
        // Now others sits on the player's toy and own does not. Ending others must not show
        // buttons it never hid, and ending own must show those it did hide, so neither may go by
        // whose toy is the player's at the end.
        MeManager.Instance.MyCharacter = Toy(1);
        TriggerManager.EndTrigger(others);
        Assert.Equal([false, false], AreActive());
        TriggerManager.EndTrigger(own);
        Assert.Equal(before, AreActive());
    }
}
