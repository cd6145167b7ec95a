using System.Numerics;
using Base;
using Engine;

namespace EngineTests;

public enum Flavour { Sweet, Sour }

public record Topping { public string Name = ""; public int Amount; public Cake? Owner; }

public class Cake : Component, INeedsArea
{
    public string Title = "";
    public float Weight = 1;
    public Flavour Flavour;
    public Vector3 Where;
    public Colour Icing = Colour.White;
    public List<int> Sizes = [];
    public List<Topping> Toppings = [];
    public Cake? Next;
    public SceneObject? Plate;
    [Setting] public int Layers { get; set; }
}

public class Candle : Component
{
    public Cake myCake;
    public List<Diary> myDiaries;
}

public class TemplateTests : EngineTest
{
    [Fact]
    public void Attributes_and_lists_set_the_members_of_a_component()
    {
        Write("Cake", """
            <Object>
              <Cake title="Plum" weight="0.5" flavour="sour" where="1 2 3" icing="#FF0000" sizes="1, 2,3" layers="4">
                <Toppings> <Item name="cherry" amount="2"/> <Item name="cream" owner="."/> </Toppings>
              </Cake>
            </Object>
            """);
        var cake = Templates.Copy("Cake")!.Get<Cake>()!;
        Assert.Equal("Plum", cake.Title);
        Assert.Equal(0.5f, cake.Weight);
        Assert.Equal(Flavour.Sour, cake.Flavour);
        Assert.Equal(new Vector3(1, 2, 3), cake.Where);
        Assert.Equal(4, cake.Layers);
        Assert.Equal(new Colour(1, 0, 0), cake.Icing);
        Assert.Equal([1, 2, 3], cake.Sizes);
        Assert.Equal(["cherry 2", "cream 0"], cake.Toppings.Select(t => $"{t.Name} {t.Amount}"));
        Assert.Same(cake, cake.Toppings[1].Owner);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_value_and_its_limits_can_be_written_in_any_order()
    {
        Write("Volume", "<Object><Slider value='50' max='100'/></Object>");
        Assert.Equal(50, Templates.Copy("Volume")!.Get<Slider>()!.Value);
    }

    [Fact]
    public void A_template_can_override_parts_of_the_template_that_it_starts_from()
    {
        Write("Base", """
            <Object width="100">
              <Cake title="first"/> <Cake title="second"/>
              <Object name="Label"><Cake title="label"/></Object>
              <Object name="Gone"/>
            </Object>
            """);
        Write("Derived", """
            <Object from="Base" height="50">
              <Cake weight="7"/> <Cake remove="true"/> <Cake add="true" title="third"/>
              <Object name="Label"><Cake weight="8"/></Object>
              <Object name="Gone" remove="true"/>
              <Object name="Other" from="Base"/>
              <Object name="Other/Label"><Cake weight="9"/></Object>
            </Object>
            """);
        var derived = Templates.Copy("Derived")!;
        Assert.Empty(Errors);
        Assert.Equal(["first 7", "third 1"], derived.GetAll<Cake>().Select(TitleAndWeight));
        Assert.Equal("label 8", TitleAndWeight(derived.Children[0].Get<Cake>()!));
        Assert.Equal(["Label", "Other"], derived.Children.Select(c => c.Name));
        Assert.Equal(9, derived.Find("Other/Label")!.Get<Cake>()!.Weight);
        Assert.Equal(new Vector2(100, 50), derived.Area!.Size);
        Assert.Equal("first 1", TitleAndWeight(Templates.Find("Base")!.Get<Cake>()!));

        static string TitleAndWeight(Cake cake) => $"{cake.Title} {cake.Weight}";
    }

    [Fact]
    public void A_template_can_offer_short_names_for_the_settings_of_its_parts()
    {
        Write("Box", """
            <Object>
              <Short name="title" sets="Lid/Cake.title"/>
              <Short name="next" sets="Lid/Cake.next"/>
              <Short name="weight" sets="Cake.weight"/>
              <Object name="Lid"/>
            </Object>
            """);
        Write("RedBox", "<Object from='Box'><Object name='Lid'><Cake icing='#FF0000'/></Object></Object>");
        Write("Shelf", """
            <Object name="Shelf">
              <Object name="One" from="RedBox" title="one" next="Other" weight="3"/>
              <Object name="Other"><Cake title="other"/></Object>
            </Object>
            """);
        Write("Wrong", "<Object>\n<Object from='RedBox' titel='x'/></Object>");
        var one = Templates.Copy("Shelf")!.Find("One")!;
        var lid = one.Children[0].Get<Cake>()!;
        Assert.Equal("one", lid.Title);
        Assert.Equal("other", lid.Next?.Title);
        Assert.Equal(new Colour(1, 0, 0), lid.Icing);
        Assert.Equal(3, one.Get<Cake>()!.Weight);
        Assert.Empty(Errors);
        Templates.Find("Wrong");
        Assert.Contains("Wrong.xml(2): An object has no titel. Did you mean title?", Assert.Single(Errors));
    }

    [Fact]
    public void References_are_resolved_within_the_template_in_which_they_are_written()
    {
        Write("Button", """<Object><Cake next="Label"/><Object name="Label"><Cake/></Object></Object>""");
        Write("Window", """
            <Object>
              <Cake next="Second/Label" plate="@Button"/>
              <Object name="Label"><Cake/></Object>
              <Object name="First" from="Button"/>
              <Object name="Second" from="Button"/>
            </Object>
            """);
        var window = Templates.Copy("Window")!;
        Assert.Empty(Errors);
        var second = window.Find("Second")!;
        Assert.Same(second.Children[0].Get<Cake>(), second.Get<Cake>()!.Next);
        Assert.Same(second.Children[0].Get<Cake>(), window.Get<Cake>()!.Next);
        Assert.Same(Templates.Find("Button"), window.Get<Cake>()!.Plate);
    }

    [Fact]
    public void Required_references_are_filled_with_components_of_their_type()
    {
        Write("Party", """
            <Object>
              <Cake/>
              <Object name="Table"><Candle/> <Diary/> <Object name="Chair"><Diary/></Object></Object>
            </Object>
            """);
        Write("Alone", "<Object>\n<Candle/>\n</Object>");
        var party = Templates.Copy("Party")!;
        var candle = party.FindInChildren<Candle>()!;
        Assert.Same(party.Get<Cake>(), candle.myCake);
        Assert.Equal(2, candle.myDiaries.Count);
        Assert.Empty(Errors);
        Templates.Find("Alone");
        Assert.Contains("Alone.xml(2): Candle needs a Cake for myCake, but none was found.", Assert.Single(Errors));
    }

    [Theory]
    [InlineData("<Object>\n<Cak/></Object>", "(2): There is no component Cak. Did you mean Cake?")]
    [InlineData("<Object>\n<Cake titel='x'/></Object>", "(2): Cake has no titel. Did you mean Title?")]
    [InlineData("<Object>\n<Cake weight='heavy'/></Object>", "(2): weight: \"heavy\" is not a valid Single.")]
    [InlineData("<Object>\n<Cake flavour='salty'/></Object>", "(2): flavour: \"salty\" is not one of Sweet, Sour.")]
    [InlineData("<Object>\n<Cake next='Nobody'/></Object>", "(2): There is no object Nobody.")]
    [InlineData("<Object>\n<Object from='None'/></Object>", "(2): There is no template None to start from.")]
    [InlineData("<Object>\n<Object from='Wrong'/></Object>",
        "(2): This object can't start from Wrong, which contains errors or itself starts from this template.")]
    [InlineData("<Object>\n<Object lft='1'/></Object>", "(2): An object has no lft. Did you mean left?")]
    [InlineData("<Object>\n<Cake></Object>", "(2): ")]
    [InlineData("<Object>\n<Short name='words' sets='Lable/Cake.title'/><Object name='Label'/></Object>",
        "(2): There is no object Lable below Wrong. Did you mean Label?")]
    [InlineData("<Object>\n<Short name='words' sets='Cake.titel'/></Object>", "(2): Cake has no titel. Did you mean Title?")]
    [InlineData("<Object>\n<Short name='left' sets='Cake.title'/></Object>", "(2): The short name \"left\" is already in use")]
    public void Errors_are_reported_with_file_and_line(string xml, string problem)
    {
        Write("Wrong", xml);
        Templates.Find("Wrong");
        Assert.Contains("Wrong.xml" + problem, Assert.Single(Errors));
    }

    [Fact]
    public void Areas_keep_their_distance_to_the_edges()
    {
        Write("Screen", """
            <Object width="1280" height="720">
              <Object name="Bar" left="10" right="30" top="20" height="40"/>
              <Object name="Corner" right="16" bottom="16" width="100" height="50"/>
              <Object name="Middle" width="10" height="10" x="5" y="-5"/>
              <Object name="Full"/>
            </Object>
            """);
        var screen = Templates.Copy("Screen")!;
        Assert.Equal(new Vector2(1240, 40), screen.Find("Bar")!.Area!.Size);
        Assert.Equal(new Vector3(-10, 320, 0), screen.Find("Bar")!.Position);
        Assert.Equal(new Vector3(574, -319, 0), screen.Find("Corner")!.Position);
        Assert.Equal(new Vector3(5, -5, 0), screen.Find("Middle")!.Position);
        screen.Area!.Width = 1680;
        Assert.Equal(new Vector3(774, -319, 0), screen.Find("Corner")!.Position);
        Assert.Equal(new Vector2(1680, 720), screen.Find("Full")!.Area!.Size);
        screen.Find("Corner")!.LocalPosition += new Vector3(-4, 0, 0);
        screen.Area!.Width = 1280;
        Assert.Equal(new Vector3(570, -319, 0), screen.Find("Corner")!.Position);
    }
}
