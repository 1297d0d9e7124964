using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>They stand one behind another, look straight ahead and sing. Whoever pushes the last has them all fall over like dominoes, and on whoever stands before the first.</summary>
internal sealed class StandsInARow : CrowdAct
{
    /// <summary>Between two of them.</summary>
    private const float Gap = 1.1f;

    /// <summary>How far the row leads into the picture instead of across it: further where the way is narrow.</summary>
    private static readonly float[] Slants = [0.45f, 1, 2, 8];

    /// <summary>Each knocks over the next after so long, and so long they lie.</summary>
    private const float Next = 0.14f, Lies = 2.6f;

    /// <summary>Who hasn't pushed the last has only some of them fall, and they get up again.</summary>
    private const float Costs = 0.4f;

    private const float Tall = 1.5f, Front = 1.5f, SingsEvery = 3.2f;

    private CharacterState[] falling = [];
    private SceneObject goal = null!;
    private Vector3 way;

    protected override SceneObject Goal => goal;

    protected override float Reads => 1.2f;

    protected override string Tip => "PushTheLast";

    protected override int Least => 3;

    protected override void Begin()
    {
        var middle = Middle;
        var ahead = Ahead;
        var half = (Crowd.Count - 1) / 2f * Gap;
        way = Slants.Select(slant => Vector3.Normalize(Maths.RightOf(ahead) + ahead * slant)).FirstOrDefault(way => HasRoom(middle - way * (half + Gap)) && HasRoom(middle + way * half), ahead);
        Grow(Crowd, Tall);
        WearOak(Crowd);
        for (var n = 0; n < Crowd.Count; n++)
            Put(Crowd[n], middle + way * ((n - (Crowd.Count - 1) / 2f) * Gap));

        goal = Mark(middle);
    }

    protected override void Play(CharacterState hero)
    {
        goal.Position = Navigation.Nearest(Crowd[0].Object.Position - way * Gap, out var behind, Gap) ? behind : Crowd[0].Object.Position;
        foreach (var one in Crowd)
            one.pm?.RotateTo(one.Object.Position + way);
        if (Speaks(SingsEvery))
            Say(Crowd[^1], "StraightOn");
    }

    /// <summary>All who stand beyond that one go over. The last takes the whole row along, wherever she is struck from: there may be no room behind her.</summary>
    protected override void Struck(CharacterState one, CharacterState hero)
    {
        var (row, to) = (Crowd.ToList(), way);
        if (one != Crowd[0] && Vector3.Dot(BattleUtil.Flat(one.Object.Position - hero.Object.Position), way) < 0)
        {
            row.Reverse();
            to = -way;
        }

        falling = [.. row.Skip(row.IndexOf(one))];
        var areAll = falling.Length == row.Count;
        foreach (var other in row.Except(falling))
            LetGo(other);
        var calmAfter = falling.Length * Next + Lies;
        Decide(calmAfter);
        for (var n = 0; n < falling.Length; n++)
        {
            var (next, isFirst) = (falling[n], n == falling.Length - 1);
            next.CallLater(() => Toppled.Begin(next, to, Lies, () => Land(next, hero, to, isFirst)), n * Next);
            if (areAll)
                next.CallLater(() => Calm(next, hero), calmAfter + n * Next);
        }
    }

    private static bool HasRoom(Vector3 place) => Navigation.Nearest(place, out var ground, Gap) && BattleUtil.ReachPos(ground, place, Gap / 4);

    private void Land(CharacterState one, CharacterState hero, Vector3 to, bool isFirst)
    {
        Hurt(one, hero, Costs);
        if (!isFirst)
            return;
        ThirdCamera.instance.Alive()?.DoShake(1);
        Say(one, "NeverLookBack", 2.5f);
        foreach (var other in BattleUtil.FoesNear(one.Object.Position + to * Gap, Front).Except(falling).ToArray())
            Rolling.Strike(other, hero, Rolling.Bowled, one.Object.Position);
    }
}
