using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// How winners cheer, besides each in their own way: whoever barely made it gets their breath back, the others do something together, and
/// not what they did after one of the last fights. Only the picture shows it.
/// </summary>
[PerAccount]
internal static class Cheers
{
    private enum Kind { Own, Wave, Bump, Bow, Jig, Clap }

    /// <summary>With less health than this one is out of breath, with more everybody finds that it was easy.</summary>
    private const float Tired = 0.35f, TiredWhenClose = 0.6f, Fresh = 0.8f;

    /// <summary>From one to the next in a row.</summary>
    private const float WaveSeconds = 0.14f;

    /// <summary>What was done after so many of the last fights isn't done again.</summary>
    private const int Remembered = 2;

    private static List<Kind> seen = [];
    private static bool hasSat;

    /// <param name="scene">Outlives the fight.</param>
    /// <param name="wasClose">Somebody had fallen.</param>
    public static void Begin(SceneBaseManager scene, IEnumerable<CharacterState> winners, bool wasClose)
    {
        if (ThirdCamera.instance.Alive() is not { } camera)
            return;
        var right = Maths.RightOf(camera.IntoPicture);
        var row = (from hero in winners
                   let body = hero.GetComponent<ModelRenderer>()
                   where body != null
                   orderby Vector3.Dot(body.Foot, right)
                   select (body, hero.hpPercent)).ToArray();
        var tired = wasClose ? TiredWhenClose : Tired;
        foreach (var (body, _) in row.Where(one => one.hpPercent < tired))
            body.Act((hasSat = !hasSat) ? "flops" : "breather");

        var others = row.Where(one => one.hpPercent >= tired).Select(static one => one.body).ToArray();
        var kind = Choose(others.Length, !wasClose && row.All(static one => one.hpPercent > Fresh));
        for (var i = 0; i < others.Length; i++)
        {
            var body = others[i];
            if (kind == Kind.Wave)
                scene.CallLater(() => body.Alive()?.Act("hurray"), i * WaveSeconds * Time.Factor);
            else if (kind == Kind.Bow)
                body.Act("bows");
            else if (kind == Kind.Jig)
                body.Act("jig");
            else if (kind == Kind.Clap && body.Object != CharacterManager.player) // for the player's own hero, who cheers
                body.Act("claps");
            else if (kind == Kind.Bump && i % 2 == 1) // an odd one cheers alone
                Bump(scene, others[i - 1], body);
        }
    }

    private static void Bump(SceneBaseManager scene, ModelRenderer left, ModelRenderer right)
    {
        var canReach = scene.GetComponent<Bodies>().Alive()?.Join(left.Object, right.Object) == true;
        left.Act(canReach ? "bump2" : "hurray");
        right.Act(canReach ? "bump" : "hurray");
    }

    private static Kind Choose(int count, bool wasEasy)
    {
        Kind[] kinds = [.. Enum.GetValues<Kind>().Where(kind => !seen.Contains(kind) && (kind is not (Kind.Bump or Kind.Clap) || count > 1) && (kind != Kind.Bow || wasEasy))];
        var chosen = kinds[Looks.Range(0, kinds.Length)];
        seen.Add(chosen);
        if (seen.Count > Remembered)
            seen.RemoveAt(0);
        return chosen;
    }
}
