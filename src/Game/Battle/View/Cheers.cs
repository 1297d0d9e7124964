using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// How winners cheer, besides each in their own way: whoever barely made it gets their breath back, two may do something together, and no two
/// others do the same. Only the picture shows it.
/// </summary>
[PerAccount]
internal static class Cheers
{
    /// <summary>With less health than this one is out of breath, with more everybody finds that it was easy.</summary>
    private const float Tired = 0.35f, TiredWhenClose = 0.6f, Fresh = 0.8f;

    /// <summary>From one to the next in a row.</summary>
    private const float WaveSeconds = 0.14f;

    /// <summary>The player's hero does this in turn; null is their own way.</summary>
    private static readonly string?[] OfHero = [null, "hurray", "jig", null, "bows"];

    private static readonly string[] OfFriends = ["claps", "jig", "hurray", "bows"], OutOfBreath = ["flops", "breather"];

    /// <summary>How many fights were won, this one included.</summary>
    private static int won;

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
        won++;
        var wasEasy = !wasClose && row.All(static one => one.hpPercent > Fresh);
        var tired = wasClose ? TiredWhenClose : Tired;
        List<string> done = [];
        var others = new List<ModelRenderer>();
        foreach (var (body, health) in row)
        {
            if (health < tired && OutOfBreath.Except(done).FirstOrDefault() is { } gasp)
                Do(body, gasp);
            else
                others.Add(body);
        }

        if (won % 3 == 0 && others.Count > 1)
        {
            Bump(scene, others[0], others[1]);
            others.RemoveRange(0, 2);
        }

        if (others.Find(static body => body.Object == CharacterManager.player) is { } own)
        {
            others.Remove(own);
            if (OfHero[won % OfHero.Length] is { } cheer && (cheer != "bows" || wasEasy))
                Do(own, cheer);
        }

        for (var i = 0; i < others.Count; i++)
        {
            if (OfFriends.Skip(won % OfFriends.Length).Concat(OfFriends).FirstOrDefault(cheer => !done.Contains(cheer) && (cheer != "bows" || wasEasy)) is { } next)
                Do(others[i], next);
        }

        void Do(ModelRenderer body, string how)
        {
            scene.CallLater(() => body.Alive()?.Act(how), done.Count * WaveSeconds * Time.Factor);
            done.Add(how);
        }
    }

    private static void Bump(SceneBaseManager scene, ModelRenderer left, ModelRenderer right)
    {
        var canReach = scene.GetComponent<Bodies>().Alive()?.Join(left.Object, right.Object) == true;
        left.Act(canReach ? "bump2" : "hurray");
        right.Act(canReach ? "bump" : "claps");
    }
}
