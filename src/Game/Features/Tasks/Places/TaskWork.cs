using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What one sees and hears where a task wants work done, by the kind of task.</summary>
internal static class TaskWork
{
    private const string Sounds = "Sound/Tasks/", Effects = "Effect/Tasks/";
    private const float EffectSeconds = 2, Around = 2.5f;

    /// <summary>Sign and name of the work on its panel.</summary>
    public static (string Sprite, int Text)? LookOf(int kind) => kind switch
    {
        TaskKind.Dig => ("wabao", 102483),
        TaskKind.Mend => ("xiuli", 102484),
        TaskKind.Fish => ("diaoyu", 102485),
        TaskKind.Fireworks => ("fangpao", 102486),
        TaskKind.Light => ("dianran", 102487),
        TaskKind.PutOut => ("miehuo", 102488),
        _ => null,
    };

    /// <summary>The hero turns to what they are about to do.</summary>
    public static void Face()
    {
        if (Place() is { } place && place != CharacterManager.player)
            CharacterManager.playerCS!.pm!.RotateTo(place.Position);
    }

    /// <summary>A stroke of the work: earth flies, the line twitches.</summary>
    public static void Stroke(int kind) => Play(NameOf(kind));

    /// <summary>One piece of the work is done; what it brought rises over the place.</summary>
    public static void Finish(int kind, long thing)
    {
        Play(NameOf(kind) + "-done");
        if (Place() is { } place && thing != 0)
            TaskGain.Show(place, thing);
    }

    private static string NameOf(int kind) => kind switch
    {
        TaskKind.Dig => "dig",
        TaskKind.Mend => "mend",
        TaskKind.Fish => "fish",
        TaskKind.Fireworks => "fireworks",
        TaskKind.Light => "light",
        TaskKind.PutOut => "put-out",
        _ => "gather",
    };

    private static void Play(string name)
    {
        AudioController.Instance.PlayUISound(Sounds + name, true, false);
        if (Place() is not { } place || EffectPool.Instance.Spawn(Effects + name) is not { } effect)
            return;
        (effect.Position, effect.Rotation) = (place.Position, place.Rotation);
        EffectPool.Instance.Despawn(effect, EffectSeconds, true);
    }

    /// <summary>The thing beside the hero, or else the hero.</summary>
    public static SceneObject? Place()
    {
        if (CharacterManager.player is not { } hero)
            return null;
        var nearest = World.FindComponents<TaskCollectPoint>()
            .MinBy(point => Vector3.DistanceSquared(point.Object.Position, hero.Position));
        return nearest != null && Vector3.Distance(nearest.Object.Position, hero.Position) < Around ? nearest.Object : hero;
    }
}

/// <summary>What the hero has just found rises over its place, with its picture and name.</summary>
public sealed class TaskGain : Component
{
    private const string Template = "Prefab/Row/TaskGain";
    private const float Seconds = 1.5f, Rise = 56, Height = 1.25f, FadeFrom = 0.65f;

    private Vector3 place;
    private float age;

    public static void Show(SceneObject over, long thing)
    {
        if (GoodsDataOperation.Instance.SetItemDataByIdAndCount(thing, 1, "") is not { } item
            || CharacterManager.MakeHead(Template, "Gain") is not { } made)
            return;
        ItemLook.DrawIcon(made.Find<Sprite>("Icon"), item);
        made.GetComponent<Label>()!.Text = "+1 " + item.Node.name;
        made.AddComponent<TaskGain>().place = over.Position + new Vector3(0, Height, 0);
    }

    protected override void OnLateFrame()
    {
        age += Time.Delta / Seconds;
        if (age >= 1)
        {
            Object.Destroy();
            return;
        }

        Object.Position = BattleUtil.WorldToScreenPoint(place);
        Object.LocalPosition += new Vector3(0, Rise * (1 - (1 - age) * (1 - age)), 0);
        GetComponent<Widget>()!.Alpha = Math.Clamp((1 - age) / (1 - FadeFrom), 0, 1);
    }
}
