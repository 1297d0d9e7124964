/*
 * Loads the game's data tables in one language and sets their texts, one after another, in the
 * labels of the prefabs that show them. The theory starts the interface and the loading, waits for
 * the tables, then hands one column of text after another to Read, which copies the prefab and
 * measures its label. Misfits gather in a shared list instead of stopping the run, so that the
 * last assertion names them together.
 */
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Content.Tests;

/// <summary>What people say, what is to be done and what things are called finds room where it is shown, in every language.</summary>
public sealed class TextRoomTests : IDisposable
{
    private const int SmallestFont = 11, SmallestSaid = 19, MainTask = 101272, SideTask = 101273;

    private readonly Host host = TestGame.Start(new InputDevice(), new TouchRouter());
    private readonly List<string> faults = [];

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(LanguageType.english)]
    [InlineData(LanguageType.chinese)]
    [InlineData(LanguageType.vietnam)]
    [InlineData(LanguageType.polish)]
    [InlineData(LanguageType.arabic)]
    [InlineData(LanguageType.cChinese)]
    public void Texts_of_the_tables_can_be_read_where_they_stand(LanguageType language)
    {
        // The language comes first, so that both the change of language and the loading already
        // start with the one under test.
        DataDefine.languageType = language;
        ChangeLanguage.Begin();
        UiRoot.Make();
        new SceneObject("Game").AddComponent<Game.Game>();
        JsonDataLoadManager.Instance.StartLoadDatas(null);
        Assert.True(host.RunUntil(() => JsonDataLoadManager.Instance.LoadFinish));

        foreach (var talk in (string[])["UIPanel/UIFubenTaskDialogue", "UIPanel/UIDialogue"])
            Read(talk, "PlayerDes", Rows<PlotLinesNode>().Select(line => line.Content), SmallestSaid);
        // The prefix takes room too, so the title is measured with it. GetLang and Rows are asked
        // only after LoadFinish.
        Read("Row/TaskTrackerItem", "Title", Rows<TaskDataNode>().Select(task => TI18N.GetLang(MainTask) + task.taskname));
        Read("Row/TaskTrackerItem", "Title", Rows<SublineNode>().Select(task => TI18N.GetLang(SideTask) + task.task_name));
        Read("Row/TaskTrackerItem", "Content", Rows<TaskDataNode>().Select(task => task.require));
        Read("Row/TaskTrackerItem", "Content", Rows<SublineNode>().Select(task => task.require));
        Read("UIPanel/UITaskInfoPanel", "Taskcontontlab", Rows<TaskDataNode>().Select(task => task.taskinfo));
        Read("UIPanel/SceneEntry", "Introduce", Rows<SceneNode>().Select(level => level.Info));
        Read("UIPanel/PetTalkLabel", "Label", Rows<PetNode>().SelectMany(pet => pet.leisureDialogue));
        var gear = GameLibrary.Instance().ItemStateList.Values.Where(item => item.place > 0).Select(item => item.name).ToArray();
        Read("Row/GearCandidate", "Name", gear);
        Read("Row/CombineItem", "Name", gear);
        Read("UIPanel/UIgoodstips", "GoodsName", gear);
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    private static IEnumerable<T> Rows<T>()
        where T : QvDataNodeBase, new() => QvDataNodeTable<T>.GetSingleton().DataNodeList!.Values;

    private void Read(string template, string name, IEnumerable<string?> texts, int smallest = SmallestFont)
    {
        var panel = Resources.Load<SceneObject>("Prefab/" + template)!.Copy(UiRoot.Current!.Object);
        var label = panel.GetComponentsBelow<Label>(withInactive: true).First(label => label.Object.Name == name);
        // Stays false if a table yields no text or only nulls; without this the check would pass
        // with nothing measured.
        var isRead = false;
        foreach (var text in texts.OfType<string>().Distinct())
        {
            isRead = true;
            label.Text = text;
            // A text fails if it is not whole or is printed too small: size 11 passes by default,
            // while spoken lines need 19.
            if (!label.IsWhole || label.PrintedFontSize < smallest)
                faults.Add($"{template}, {name}: {text} ({label.PrintedFontSize})");
        }

        Assert.True(isRead, template);
        panel.Destroy();
    }
}
