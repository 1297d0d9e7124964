using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>The last moment of a fight is what one remembers of it.</summary>
public sealed class LastMomentTests : IDisposable
{
    /// <summary>Nobody stands deeper in the ground than this.</summary>
    private const float Deep = 0.12f;

    /// <summary>So many frames a talk may need to find who speaks.</summary>
    private const int Opening = 3;

    private readonly InputDevice hands = new();
    private readonly Host host;

    public LastMomentTests()
    {
        host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
    }

    public void Dispose() => host.Dispose();

    /// <summary>Each level, and the task whose people speak there. Whoever speaks is there: else their portrait would stand beside them a second time.</summary>
    [Theory]
    [InlineData(101, 101)]
    [InlineData(103, 103)]
    [InlineData(105, 105)]
    [InlineData(107, 107)]
    [InlineData(109, 505)]
    [InlineData(111, 111)]
    [InlineData(113, 113)]
    [InlineData(115, 508)]
    [InlineData(117, 509)]
    [InlineData(119, 510)]
    [InlineData(201, 201)]
    [InlineData(203, 203)]
    [InlineData(205, 205)]
    [InlineData(207, 207)]
    [InlineData(209, 209)]
    [InlineData(211, 211)]
    [InlineData(213, 213)]
    [InlineData(215, 215)]
    [InlineData(217, 217)]
    [InlineData(219, 520)]
    public void Whoever_speaks_at_the_end_is_there_once_and_stands_on_the_ground(int which, int task)
    {
        using var level = new LevelTrial(host, which, "yx_010, yx_009, yx_014");
        level.Scene.ReadTask(task);
        level.Scene.RunTime();
        var (faults, isTold, heard) = (new HashSet<string>(), false, 0);
        new Steering(new Driver(hands, Look, null), hands, PlayStyle.Good).Fight(300, isTold: false);
        Assert.Equal((true, true), (level.Scene.isWin, isTold));
        Assert.Empty(faults);

        void Look()
        {
            host.Frame();
            if (!level.Scene.isFinish || UIFubenTaskDialogue.instance.Alive() is not { } talk)
                return;
            isTold = true;
            heard = talk.Object.GetComponentsBelow<ModelView>().Any(static portrait => portrait.Object.ActiveInTree) ? heard + 1 : 0;
            if (heard > Opening)
                faults.Add($"{string.Join(' ', talk.Object.GetComponentsBelow<ModelView>().Select(static portrait => portrait.Model))} is only heard");
            foreach (var body in World.FindComponents<NPCMotion>().Select(static person => person.GetComponent<ModelRenderer>()).Append(level.Scene.bossCs!.GetComponent<ModelRenderer>()).OfType<ModelRenderer>())
            {
                if (Navigation.Surface!.Contains(body.Foot) && body.Foot.Y < Navigation.Surface.HeightAt(body.Foot) - Deep)
                    faults.Add($"{body.Model!.Name} is in the ground");
            }
        }
    }
}
