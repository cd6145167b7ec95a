/*
 * Tests how CsvUtils reads, indexes and writes tables. The first row that is no comment holds the
 * types, the second the names, and the data follow. A test puts its table into a TestContent,
 * which has to live while the table is read. Errors are gathered in one ConfigException, whose
 * problems are compared as text with file, line and column.
 */
using Common;

namespace RulesTests;

public class CsvTests
{
    const string Table = Const.CONFIG_PATH + "table.csv", Missing = Const.CONFIG_PATH + "missing.csv";

    /// <summary>
    /// The table is gone when this returns, so the rows have to be read completely before that, as
    /// a list is.
    /// </summary>
    static List<CsvRow> Read(params string[] lines)
    {
        using var content = new TestContent(("table.csv", string.Join("\r\n", lines)));
        return CsvUtils.OpenCSVList(Table);
    }

    static IEnumerable<string> Problems(Action action) => Assert.Throws<ConfigException>(action).Problems.Select(p => $"{p}");

    [Fact]
    public void Cells_have_the_type_of_their_column()
    {
        // Rows that start with # are skipped wherever they stand, in quotes or not, even if the
        // quote is never closed.
        var rows = Read(
            "\"# a comment\"",
            "int,\"string\",float,bool,int",
            "# another",
            "id,name,size,big,left",
            "7,\"a,,b\",0.5,true,",
            "\"# gone",
            "8,plain,1,false,3");
        Assert.Equal(2, rows.Count);
        // The empty last cell leaves no entry at all, not one with null, so the expected row has
        // no "left".
        Assert.Equal(new Dictionary<string, object?> { ["id"] = 7, ["name"] = "a,,b", ["size"] = 0.5f, ["big"] = true }, rows[0]);
        Assert.Equal(3, rows[1]["left"]);
    }

    /// <summary>
    /// A doubled quote stands for one, and an empty pair of quotes is a text of no length, not a
    /// missing value.
    /// </summary>
    [Theory]
    [InlineData("1,\"say \"\"hi\"\"\",x", "say \"hi\"")]
    [InlineData("1,\"\",x", "")]
    [InlineData("1,\"a, b\",x", "a, b")]
    public void Quotes_around_a_cell_do_not_belong_to_its_text(string line, string text) =>
        Assert.Equal(text, Read("int,string,string", "id,text,more", line)[0]["text"]);

    [Fact]
    public void Each_error_is_reported_with_its_position_and_good_rows_are_kept()
    {
        using var content = new TestContent(("table.csv", "int,string\nid,nmae\n1,a\nx,b\n3,\"open\n4,d\n"));
        List<int> read = [];
        var problems = Problems(() => CsvUtils.Read(Table, row => read.Add(row.Get<int>("id"))));
        Assert.Equal([1, 3, 4], read);
        Assert.Equal([
            "Bundles/Config/table.csv, line 4: column \"id\": \"x\" is not a valid Int32.",
            "Bundles/Config/table.csv, line 2: Nothing reads the column \"nmae\".",
        ], problems);
        Assert.Equal(["Bundles/Config/missing.csv: The file is missing."], Problems(() => CsvUtils.OpenCSVList(Missing)));
    }

    [Fact]
    public void The_message_for_a_table_full_of_errors_stays_short()
    {
        using var content = new TestContent(("table.csv", "int,string\nid,name\n" + string.Concat(Enumerable.Repeat("1\n", 500))));
        var error = Assert.Throws<ConfigException>(() => CsvUtils.OpenCSVList(Table));
        Assert.Equal(500, error.Problems.Count);
        Assert.InRange(error.Message.Split('\n').Length, 2, 50);
        Assert.StartsWith("Bundles/Config/table.csv, line 3: The row needs 2 cells", error.Message);
    }

    [Fact]
    public void Rows_can_be_indexed_by_a_column()
    {
        using var content = new TestContent(("table.csv", "int,string\nid,name\n1,a\n,nobody\n2,b\n1,again\n"));
        var problems = Problems(() => CsvUtils.OpenCSV<int>(Table, "id"));
        Assert.Equal(["Bundles/Config/table.csv, line 6: column \"id\": 1 occurs twice."], problems);
        Assert.Equal(["a", "nobody", "b", "again"], CsvUtils.OpenCSVList(Table).Select(row => row["name"]));
    }

    [Fact]
    public void A_written_table_can_be_read_again()
    {
        using var content = new TestContent();
        var file = content.PathOf(Table);
        Dictionary<string, object?> row = new() { ["id"] = 3, ["name"] = "x\"y, z", ["list"] = new[] { 1, 2 } };
        CsvUtils.SaveCSV(["int", "string", "string", "float"], ["id", "name", "list", "size"], [row], file);
        // Texts are quoted and their quotes doubled, numbers stand bare, and the array becomes
        // text. The row has no "size", so its last cell stays empty.
        Assert.Equal("""
            "int","string","string","float"
            "id","name","list","size"
            3,"x""y, z","[1,2]",

            """, File.ReadAllText(file));
        // The array comes back as text, since its column is a string, so the expected row is
        // changed before comparing. The missing "size" is missing again.
        row["list"] = "[1,2]";
        Assert.Equal(row, CsvUtils.OpenCSVList(Table)[0]);
    }
}
