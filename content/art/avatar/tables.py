"""Where the sources and results lie, and the reader of the tables in content/."""
import os
import re

CONTENT = os.path.dirname(os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
ASSETS = os.environ.get('LUMO_ASSETS', CONTENT + '/assets')      # set it to try a change without touching the checked-in files
JOBS = int(os.environ.get('LUMO_JOBS', os.cpu_count()))


def rows(name):
    """The records of a table, each a list of its fields."""
    with open(f'{CONTENT}/{name}', encoding='utf-8') as f:
        return [[field.strip() for field in re.split(r' \| ', line)] for line in f if line.strip() and line[0] != '#']


def options(field):
    """'a=1 b=2' as a dictionary."""
    return dict(word.split('=', 1) for word in field.split() if '=' in word)


def folder(name):
    """A folder of the generated assets, made if need be."""
    path = f'{ASSETS}/{name}'
    os.makedirs(path, exist_ok=True)
    return path
