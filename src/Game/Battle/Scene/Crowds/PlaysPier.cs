using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Two pieces of driftwood were a pier once, and still hold up some boards. Nobody has walked on them for years: whoever does moves them so much that they forget to fight.</summary>
internal sealed class PlaysPier : CrowdAct
{
    /// <summary>How long and wide the boards are, and so much of them one has to walk.</summary>
    private const float Half = 2.1f, Wide = 0.8f, Walked = 2.6f;

    private const float Posts = 1.35f, OverGround = 0.08f, Gives = 0.04f, Lies = 3, Costs = 0.15f, Keeps = 0.4f, Softly = 0.5f, SaysEvery = 4;

    private SceneObject boards = null!, goal = null!;
    private Vector3 middle, into, right;
    private float least = float.MaxValue, most = float.MinValue;
    private int end = 1;

    protected override SceneObject Goal => goal;

    protected override string Tip => "WalkOverThePier";

    protected override void Begin()
    {
        (middle, into) = (Middle, Ahead);
        right = Maths.RightOf(into);
        (boards, goal) = (Show("little_pier", middle), Mark(middle));
        boards.LookAt(middle + into);
        boards.LocalScale = new Vector3(Half / boards.GetComponent<ModelRenderer>()!.Model!.Plain.High.Z);
    }

    protected override void Play(CharacterState hero)
    {
        for (var n = 0; n < Crowd.Count; n++)
        {
            Station(Crowd[n], middle + right * (n % 2 == 0 ? -Posts : Posts) + into * (n / 2 * Posts));
            Crowd[n].pm?.RotateTo(hero.Object.Position);
        }

        var from = BattleUtil.Flat(hero.Object.Position - middle);
        var (along, beside) = (Vector3.Dot(from, into), Math.Abs(Vector3.Dot(from, right)));
        var isOn = beside < Wide && Math.Abs(along) < Half;
        boards.Position = middle + Vector3.UnitY * (isOn ? OverGround - Gives : OverGround);
        if (!isOn)
        {
            (least, most, end) = (float.MaxValue, float.MinValue, along < 0 ? 1 : -1);
        }
        else
        {
            (least, most) = (Math.Min(least, along), Math.Max(most, along));
            if (IsSeen && most - least > Walked)
                Move(hero);
        }

        // First to the near end, then over to the other.
        goal.Position = middle + into * (end * (isOn || beside < Wide ? Half + 0.3f : -Half));
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (Speaks(SaysEvery))
            Say(one, "NotThePosts");
    }

    protected override void OnEnd() => Leave(boards, Lies);

    private void Move(CharacterState hero)
    {
        var posts = Crowd.ToArray();
        End();
        FightSounds.Tell("open", posts[0]);
        foreach (var post in posts)
        {
            Hurt(post, hero, Costs);
            // Nobody falls before they have wiped their eyes.
            (post.Keeps, post.Paced) = (Keeps, Softly);
            post.CallLater(() => (post.Keeps, post.Paced) = (0, 1), Lies);
            Toppled.Begin(post, Way(middle, post.Object.Position, right), Lies);
        }

        Say(posts[0], "FeetAgain", 3);
    }
}
