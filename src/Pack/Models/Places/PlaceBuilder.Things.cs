using System.Numerics;
using static Harbour.Pack.Scatter;

namespace Harbour.Pack;

/// <summary>What stands in a place: landmarks, walls, things beside the fights, things strewn about.</summary>
internal sealed partial class PlaceBuilder
{
    /// <summary>On ground where one walks nothing is higher than this, so that it hides nobody.</summary>
    private const float Knee = 1.3f;

    /// <summary>How far an edge faces away from the camera where even roofs stand in nobody's picture.</summary>
    private const float Beyond = 0.8f;

    /// <summary>Walls between the camera and whoever walks along them are lower still: one wants to see feet.</summary>
    private const float Ankle = 0.8f;

    /// <summary>What is wider than this and lower than that has to lie on level ground.</summary>
    private const float Narrow = 0.55f, Broad = 0.95f;

    /// <summary>Ground counts as level that rises or falls by less.</summary>
    private const float Bump = 0.12f;

    /// <summary>Stands in for a thing that the kit lacks.</summary>
    private const string Substitute = "signpost-p";

    private static string PieceName(string thing) => thing.Replace("'", "").Replace(' ', '-') + "-p";

    /// <summary>The piece for a thing of the plans: "ship on its side" is "piece ship-on-its-side-p".</summary>
    private string PieceFor(string thing) =>
        book.Has("piece " + PieceName(thing)) ? PieceName(thing) : book.Has("piece " + thing) ? thing : Substitute;

    private bool IsFree(Vector2 at, float round)
    {
        foreach (var other in taken)
        {
            if (Vector2.DistanceSquared(other.At, at) <= (other.Round + round) * (other.Round + round))
                return false;
        }

        return true;
    }

    private bool IsLevel(Vector2 at, float round)
    {
        var y = Height(at);
        return !Enumerable.Range(0, 8).Any(i => MathF.Abs(Height(at + round * new Vector2(MathF.Cos(i * MathF.Tau / 8), MathF.Sin(i * MathF.Tau / 8))) - y) > Bump);
    }

    /// <summary>
    /// The nearest place beside the ground where one walks, if a piece is something to run into; none when it would have to go too far.
    /// Who needs it on the ground itself says with "stop" that nobody walks there.
    /// </summary>
    private Vector2? OffWay(string piece, Vector2 wanted, float turn, float grow, DescriptionLine line, float most = 4)
    {
        const int tries = 12;
        if (plan.IsSeenLevel || plan.IsMap || line.Has("stop") || plan.IsHole(wanted) || work.FeetOf(piece, grow, line) is not { Length: > 0 } feet)
            return wanted;
        var (sin, cos) = MathF.SinCos(turn * MathF.PI / 180);
        var at = wanted;
        for (var i = 0; i < tries; i++)
        {
            var nearest = feet.Select(foot => at + grow * new Vector2(foot.X * cos + foot.Y * sin, foot.Y * cos - foot.X * sin)).MinBy(plan.Clear);
            if (plan.Clear(nearest) is var off && off >= 0)
                return Vector2.Distance(at, wanted) <= most ? at : null;
            var way = new Vector2(plan.Clear(nearest + Vector2.UnitX * 0.1f) - plan.Clear(nearest - Vector2.UnitX * 0.1f),
                plan.Clear(nearest + Vector2.UnitY * 0.1f) - plan.Clear(nearest - Vector2.UnitY * 0.1f));
            at += way == Vector2.Zero ? plan.Away * 0.5f : Vector2.Normalize(way) * (0.05f - off);
        }

        return null;
    }

    private void Stand(string piece, Vector2 at, float turn, float grow, DescriptionLine asker, float light = 0, float? y = null)
    {
        taken.Add((at, work.SizeOf(piece, asker).Round * grow));
        work.Put(piece, new Vector3(at.X, y ?? Height(at), at.Y), turn, grow, asker, light);
    }

    private void PutLandmark(PlanSpot thing, DescriptionLine asker)
    {
        var (at, piece) = (thing.Flat, PieceFor(thing.Name));
        var grow = (thing.Size > 1.6f ? 0.96f + thing.Size * 0.4f : thing.Size) * (plan.IsSeenLevel ? 1 : 1.2f);
        at = OffWay(piece, at, thing.Turn, grow, asker, 99) ?? at;
        var isBeyond = plan.Off(at) > 0;
        var room = isBeyond && !plan.IsMap ? plan.Room(at, 0.8f) : 99;
        var high = work.SizeOf(piece, asker).High;
        if (high * grow > room)
            grow = MathF.Max(grow * 0.65f, room / high);
        var isInSea = isBeyond && lines.Any(line => line.Kind == "sea");
        Stand(piece, at, thing.Turn, grow, asker, 0, isInSea ? MathF.Max(Height(at), plan.Level(at) - 0.3f) : null);
    }

    /// <summary>"put piece at x,z[,height] ... turn n grow n stop n": by hand, in paces of the plan; nobody walks nearer than "stop".</summary>
    private void Dress(DescriptionLine line)
    {
        var piece = PieceFor(line.Word(1));
        foreach (var row in line.Rows("at", 2))
        {
            var at = Plan.At(row[0], row[1]);
            if (row.Length < 3)
                at = OffWay(piece, at, line.Number("turn"), line.Number("grow", 1), line, 99) ?? at;
            if (row.Length > 2)
                work.Put(piece, new Vector3(at.X, row[2], at.Y), line.Number("turn"), line.Number("grow", 1), line);
            else
                Stand(piece, at, line.Number("turn"), line.Number("grow", 1), line);
            Block(line, at, 1);
        }
    }

    /// <summary>"stop n": nobody walks nearer than that, in paces of a thing that hasn't grown.</summary>
    private void Block(DescriptionLine line, Vector2 at, float grow)
    {
        if (!line.Has("stop"))
            return;
        var round = line.Number("stop") * grow * Sculptor.Pace;
        solid.Add([.. Enumerable.Range(0, 8).Select(i => at + Corner(-i) * round)]);

        static Vector2 Corner(int i) => new(MathF.Cos((i + 0.5f) * MathF.Tau / 8), MathF.Sin((i + 0.5f) * MathF.Tau / 8));
    }

    /// <summary>"door piece": a post at either end of each door, so far out that nobody walks into it.</summary>
    private void PutPosts(DescriptionLine line)
    {
        var round = work.SizeOf(line.Word(1), line).Round * line.Number("grow", 1);
        foreach (var door in plan.Doors)
        {
            var (sin, cos) = MathF.SinCos(door.Turn * MathF.PI / 180);
            var half = new Vector2(cos, -sin) * (door.Size * Sculptor.Pace / 2 + MathF.Max(0.2f, round));
            foreach (var end in (Vector2[])[door.Flat - half, door.Flat + half])
            {
                if (OffWay(line.Word(1), end, door.Turn, line.Number("grow", 1), line) is { } at && IsFree(at, 0.3f))
                    Stand(line.Word(1), at, door.Turn, line.Number("grow", 1), line);
            }
        }
    }

    /// <summary>
    /// "beside pieces count n out a,b": next to every fight so many of these, where the camera sees them and nobody is hidden.
    /// </summary>
    private void PutBeside(DescriptionLine line)
    {
        var random = new Random(plan.Seed + (int)line.Number("seed", 7));
        Vector2 range = line.Pair("out", -1.2f, 3), grow = line.Pair("grow", 1, 1);
        var next = random.Next(9);
        foreach (var fight in plan.Fights.Count > 0 ? plan.Fights.Select(fight => fight.Flat) : [plan.Route[0]])
        {
            for (int tries = 0, left = (int)line.Number("count", 1); tries < 500 && left > 0; tries++)
            {
                var at = fight + plan.Across * (random.NextSingle() * 22 - 11) + plan.Away * (random.NextSingle() * 14 - 3);
                var piece = PieceFor(line.Word(1 + next % (line.Words.Count - 1)));
                var size = grow.X + (grow.Y - grow.X) * random.NextSingle();
                var (high, round) = work.SizeOf(piece, line);
                var off = plan.Off(at);
                if (off < range.X || off > range.Y || plan.Way(at) < 2.6f || !HasRoom(at))
                    continue;
                var turn = plan.Turn + random.Next(-35, 35);
                if (OffWay(piece, at, turn, size, line) is not { } beside || beside != at && !HasRoom(beside))
                    continue;
                at = beside;
                Stand(piece, at, turn, size, line);
                if (off < 0)
                    Block(line, at, size);
                next++;
                left--;

                bool HasRoom(Vector2 spot) => IsFree(spot, round * size) && high * size <= (plan.Off(spot) < 0 ? 1.7f : plan.Room(spot, round * size * 0.6f));
            }
        }
    }

    /// <summary>
    /// "along pieces every n beside n count n": down the way, facing where it leads, on either side of it by turns or, with
    /// "row", always on the same.
    /// </summary>
    private void PutAlong(DescriptionLine line)
    {
        float every = line.Number("every", 1), beside = line.Number("beside"), left = every / 2;
        var pieces = line.Words.Skip(1).Where(static word => word != "row").Select(PieceFor).ToArray();
        var (put, most) = (0, (int)line.Number("count", 999));
        for (var i = 0; i + 1 < plan.Route.Length; i++)
        {
            Vector2 from = plan.Route[i], way = plan.Route[i + 1] - from;
            var length = way.Length();
            for (way /= length; left < length && put < most; left += every, put++)
            {
                var side = line.Says("row") || put % 2 == 0 ? beside : -beside;
                var turn = MathF.Atan2(-way.X, -way.Y) * 180 / MathF.PI;
                var piece = pieces[put % pieces.Length];
                if (OffWay(piece, from + way * left + new Vector2(-way.Y, way.X) * side, turn, line.Number("grow", 1), line, 99) is not { } at)
                    continue;
                work.Put(piece, new Vector3(at.X, Height(at), at.Y), turn, line.Number("grow", 1), line);
                taken.Add((at, 0.3f));
            }

            left -= length;
        }
    }

    /// <summary>
    /// "round piece ... count n beside n stop n": a ring around where the way ends, facing whoever waits there. What is tall only stands behind him.
    /// </summary>
    private void PutRound(DescriptionLine line)
    {
        const float low = 1.2f, before = -0.2f, entrance = 1.8f;
        if (plan.Fights.Count == 0)
            return;
        var (middle, count) = (plan.Fights[^1].Flat, (int)line.Number("count", 8));
        for (var i = 0; i < count; i++)
        {
            var (sine, cosine) = MathF.SinCos((i + 0.5f) * MathF.Tau / count);
            var (at, piece, size) = (middle + (plan.Away * cosine + plan.Across * sine) * line.Number("beside", 4.3f) * Sculptor.Pace,
                PieceFor(line.Word(1 + i % (line.Words.Count - 1))), line.Number("grow", 1));
            if (plan.Off(at) > 0 || plan.Way(at) < entrance || cosine < before && work.SizeOf(piece, line).High * size > low)
                continue;
            var way = middle - at;
            var turn = MathF.Atan2(-way.X, -way.Y) * 180 / MathF.PI;
            if (OffWay(piece, at, turn, size, line) is not { } beside)
                continue;
            at = beside;
            work.Put(piece, new Vector3(at.X, Height(at), at.Y), turn, size, line);
            taken.Add((at, 0.5f));
            Block(line, at, size);
        }
    }

    /// <summary>
    /// "wall piece ... every n out n": along the edge, facing inwards; of those that hide nobody, one by chance.
    /// </summary>
    private void PutWall(DescriptionLine line)
    {
        var random = new Random(plan.Seed + (int)line.Number("seed", 3));
        float every = line.Number("every", 2), beyond = line.Number("out", 0.6f), free = line.Number("free", every * 0.3f),
            left = 0;
        var grow = line.Pair("grow", 1, 1);
        for (var i = 0; i < plan.Outline.Length; i++)
        {
            Vector2 from = plan.Outline[i], to = plan.Outline[(i + 1) % plan.Outline.Length], way = to - from;
            var length = way.Length();
            if (length < 0.01f)
                continue;
            way /= length;
            var outwards = new Vector2(way.Y, -way.X);
            if (plan.Off((from + to) / 2 + outwards * 0.05f) < -plan.Feet)
                outwards = -outwards;
            for (; left < length; left += every)
            {
                var at = from + way * left + outwards * (beyond + plan.Feet);
                if (MathF.Abs(plan.Off(at) - beyond) > 0.25f + MathF.Abs(beyond) * 0.15f)
                    continue;
                var size = grow.X + (grow.Y - grow.X) * random.NextSingle();
                var turn = MathF.Atan2(-outwards.X, -outwards.Y) * 180 / MathF.PI;
                if (WallPiece(line, at, outwards, size, every, random) is not { } piece || OffWay(piece, at, turn, size, line) is not { } beside || !IsFree(beside, free))
                    continue;
                at = beside;
                work.Put(piece, new Vector3(at.X, Height(at), at.Y), turn, size, line, (random.NextSingle() - 0.5f) * 0.12f);
                taken.Add((at, every * 0.3f));
            }

            left -= length;
        }
    }

    /// <summary>High where nobody is behind it, low in front; none where even the lowest would hide somebody.</summary>
    private string? WallPiece(DescriptionLine line, Vector2 at, Vector2 outwards, float size, float every, Random random)
    {
        var room = plan.Room(at, every * 0.2f);
        var ahead = Vector2.Dot(outwards, plan.Away);
        if (line.Says("back") && ahead < Beyond)
            return null;
        var isInFront = ahead < -0.05f;
        var fit = line.Words.Skip(1).Where(piece => piece != "back" && High(piece) * size < (isInFront ? MathF.Min(room, Ankle) : room)).ToArray();
        fit = [.. fit.Where(piece => High(piece) > fit.Max(High) * 0.6f)];
        if (fit.Length > 0)
            return fit[random.Next(fit.Length)];
        return High(line.Words[^1]) * size > room + 0.6f ? null : line.Words[^1];

        float High(string piece) => work.SizeOf(piece, line).High;
    }

    /// <summary>Foes stand out from ground on which nothing lies.</summary>
    private bool IsFoughtOn(Vector2 at) => plan.Fights.Any(fight => Vector2.DistanceSquared(fight.Flat, at) < FightRoom * FightRoom);

    /// <summary>
    /// "strew behind|under|piece ... per n out a,b way n grow a,b stop n": so many on 100 square units, at that distance from the edge,
    /// below 0 within it. What is "flat" may lie below others, unless it is to stay "apart", also from paving with a place of its own. "behind" and "under" are the plan's own lists.
    /// </summary>
    private void Strew(DescriptionLine line)
    {
        var pieces = line.Words.Skip(1).Where(word => word is not ("flat" or "tall" or "field" or "apart"))
            .SelectMany(word => word switch { "behind" => plan.Behind, "under" => plan.Under, _ => [word] })
            .Select(PieceFor).Where(piece => piece != Substitute).ToArray();
        if (pieces.Length == 0)
            return;
        var random = new Random(plan.Seed + (int)line.Number("seed", 5) + pieces[0].Length);
        Vector2 range = line.Pair("out", 0.8f, 9), grow = line.Pair("grow", 0.85f, 1.25f), wide = high - low;
        float way = line.Number("way", 2.4f), clump = line.Number("clump");
        var isFlat = line.Says("flat") || (work.SizeOf(pieces[0], line).High < 0.6f && range.X < 0);
        var thin = plan.IsSeenLevel && !line.Says("field") ? 0.45f : 1;
        for (var tries = (int)(wide.X * wide.Y / 100 * line.Number("per", 4) * thin); tries > 0; tries--)
        {
            var at = low + wide * new Vector2(random.NextSingle(), random.NextSingle());
            var piece = pieces[random.Next(pieces.Length)];
            var turn = line.Has("turn") ? plan.Turn + (random.NextSingle() - 0.5f) * 2 * line.Number("turn") : random.Next(360);
            float size = grow.X + (grow.Y - grow.X) * random.NextSingle(), light = (random.NextSingle() - 0.5f) * 0.2f;
            var off = plan.Off(at);
            if (off < range.X || off > range.Y || plan.Way(at) < way || Noise(at * 0.5f, 21) < clump || OffWay(piece, at, turn, size, line) is not { } beside)
                continue;
            (at, off) = (beside, plan.Off(beside));
            if (off < 0 && IsFoughtOn(at))
                continue;
            var (tall, round) = work.SizeOf(piece, line);
            (tall, round) = (tall * size, round * size);
            if (isFlat && plan.IsSloping(at, round))
                continue; // no puddle lies on a slope
            if (tall < Broad && round > Narrow && off > -round && !IsLevel(at, round))
                continue; // nor does a blanket: one would look below it
            if (line.Says("apart") && areas.Values.Any(area => area.Reaches(at, round)))
                continue;
            if ((off > 0.2f && off < round * 0.7f) || !IsFree(at, round * (isFlat && !line.Says("apart") ? 0.4f : 0.9f)))
                continue;
            if (off > -0.2f ? tall > plan.Room(at, round * 0.7f) : tall > Knee && !line.Says("tall"))
                continue;
            work.Put(piece, new Vector3(at.X, line.Has("y") ? plan.Level(at) + line.Number("y") : Height(at), at.Y), turn, size,
                line, light);
            if (off < 0)
                Block(line, at, size);
            if (!isFlat || line.Says("apart"))
                taken.Add((at, round));
        }
    }
}
